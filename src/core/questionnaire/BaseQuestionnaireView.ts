import Backbone from 'backbone';
import { QV } from '@/application';
import { fireTrigger } from '../rules';
import { CurrentContext } from '../session';
import { Answers } from '../storage/models/Answer';
import type { Subject } from '../storage/models/Subject';
import { PageView } from '../views/PageView';
import { type AffidavitRecord, affidavitScreen, findAffidavit } from './affidavit';
import { BranchHelpers } from './BranchHelpers';
import type { QuestionView } from './QuestionView';
import { ScreenView } from './ScreenView';
import type { AnswerItem, BranchRecord, QuestionRecord, ScreenRecord } from './types';
import './questionTemplates';

export interface QuestionnaireOptions {
  id: string;
  subject?: Subject | null;
  visit?: Backbone.Model | null;
  /** What made the diary due. */
  schedule?: Backbone.Model;
}

interface QuestionnaireData {
  /** In configured order; the affidavit is the last one. */
  screens: ScreenRecord[];
  questions: QuestionRecord[];
  /** The record of the form that is being filled in. */
  dashboard?: Backbone.Model;
  answers: Backbone.Collection;
  /** Study code keeps its own findings here. */
  [finding: string]: any;
}

/** An open questionnaire: its screens, the way taken through them and everything answered so far. */
export class BaseQuestionnaireView extends PageView {
  declare id: string;
  readonly _id: string;
  readonly subject?: Subject | null;
  readonly visit?: Backbone.Model | null;
  readonly schedule?: Backbone.Model;
  readonly data: QuestionnaireData;
  /** The position of the current screen in `data.screens`. */
  screen = 0;
  currentScreenId = '';
  currentScreen?: ScreenRecord;
  /** The ids of the screens on the way here; the last one is shown. */
  screenStack: string[] = [];
  /** The questions of every screen built so far, one view for each. */
  questionViews: QuestionView[] = [];
  affidavit?: AffidavitRecord;
  protected shown?: ScreenView;

  constructor({ id, subject, visit, schedule }: QuestionnaireOptions) {
    super({ id, model: QV.StudyDesign.questionnaires.get(id) });
    if (!this.model) throw new Error(`There is no questionnaire "${id}"`);
    this._id = id;
    this.subject = subject;
    this.visit = visit;
    this.schedule = schedule;
    const screens = (this.model.get('screens') as string[]).map((name) =>
      find(QV.StudyDesign.screens, 'screen', name),
    );
    const asked = screens.flatMap(({ questions }) => questions);
    const questions = asked.map((question) => find(QV.StudyDesign.questions, 'question', question.id));
    this.data = { screens, questions, answers: new Answers() };
    this.configureAffidavit();
  }

  get answers(): Backbone.Collection {
    return this.data.answers;
  }

  /** Puts the affidavit at the end of the diary: its own, or that of the role in whose name it is filled in. */
  configureAffidavit(): void {
    this.affidavit = findAffidavit(this.model, CurrentContext().role);
    if (!this.affidavit) return;
    const { screen, question } = affidavitScreen(this.affidavit);
    this.data.screens.push(screen);
    this.data.questions.push(question);
  }

  questionModel(id: string): Backbone.Model {
    return new Backbone.Model(find(this.data.questions, 'question', id));
  }

  getQuestions(): QuestionView[] {
    return this.questionViews;
  }

  /** Shows a screen. Whoever calls this keeps the screen stack. */
  async displayScreen(id: string): Promise<void> {
    this.currentScreen = find(this.data.screens, 'screen', id);
    this.currentScreenId = id;
    this.screen = this.data.screens.indexOf(this.currentScreen);
    await fireTrigger('QUESTIONNAIRE:Before', {}, this);
    await this.drawScreen(this.currentScreen);
    await fireTrigger(`QUESTIONNAIRE:Displayed/${this.id}/${id}`, {}, this);
  }

  private async drawScreen(record: ScreenRecord): Promise<void> {
    // The screen before stays whole, as study code still reaches its widgets.
    this.shown?.$el.detach();
    this.shown = new ScreenView({ record, questionnaire: this });
    this.listenTo(this.shown, 'change:state', this.refreshButtons);
    for (const question of this.shown.questions) this.keepQuestion(question);
    await this.shown.draw(this.screenHolder());
    this.refreshButtons();
    window.scrollTo(0, 0);
    if (!this.shown.focusText()) this.focusTitle();
  }

  private keepQuestion(question: QuestionView): void {
    const position = this.questionViews.findIndex(({ id }) => id === question.id);
    if (position < 0) {
      this.questionViews.push(question);
      return;
    }
    this.questionViews[position].remove();
    this.questionViews[position] = question;
  }

  /** The element that holds the current screen. */
  protected screenHolder(): Element {
    return this.el;
  }

  /** Called when what the current screen still needs may have changed. */
  protected refreshButtons(): void {}

  evaluateBranching(
    branches: readonly BranchRecord[],
    screenId: string,
    answers: Backbone.Collection = this.answers,
    view: BaseQuestionnaireView = this,
  ): Promise<BranchRecord | undefined> {
    return BranchHelpers.evaluateBranching(branches, screenId, answers, view);
  }

  /** Adds an answer that no widget takes. */
  addIT(item: AnswerItem): void {
    this.answers.add({ ...item, OQ_Alias: [item.IG, item.IGR, item.IT].join('.') });
  }

  removeIT(IG: string, IT: string, IGR: number): void {
    this.answers.remove(this.queryAnswersByIGITAndIGR(IG, IT, IGR));
  }

  queryAnswersByIT(IT: string): Backbone.Model[] {
    return this.answers.where({ IT });
  }

  queryAnswersByID(question_id: string): Backbone.Model[] {
    return this.answers.where({ question_id });
  }

  queryAnswersByQuestionIDAndIGR(question_id: string, IGR: number): Backbone.Model[] {
    return this.answers.where({ question_id, IGR });
  }

  queryAnswersByITAndIGR(IT: string, IGR: number): Backbone.Model[] {
    return this.answers.where({ IT, IGR });
  }

  queryAnswersByIGITAndIGR(IG: string, IT: string, IGR: number): Backbone.Model[] {
    return this.answers.where({ IG, IT, IGR });
  }

  /** Widgets answer into repeat 0 of a group; whoever repeats a group adds the repeats when the form is complete. */
  getCurrentIGR(_IG: string): number {
    return 0;
  }

  /** Drops the answers of some questions, and empties their widgets. */
  resetAnswersSelected(questionIds: readonly string[]): void {
    for (const id of questionIds) {
      this.questionViews.find((question) => question.id === id)?.widget?.removeAllAnswers();
      this.answers.remove(this.queryAnswersByID(id));
    }
  }
}

function find<T extends { id: string }>(records: readonly T[], kind: string, id: string): T {
  const record = records.find((candidate) => candidate.id === id);
  if (!record) throw new Error(`There is no ${kind} "${id}"`);
  return record;
}

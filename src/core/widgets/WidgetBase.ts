import Backbone from 'backbone';
import { QV } from '@/application';
import { Banner } from '../messages';
import type { QuestionRecord } from '../questionnaire/types';
import { COOL } from '../registry';
import { fireTrigger } from '../rules';
import { isScreenshotMode } from '../session/modes';
import { getStrings, type TextRequest, templates } from '../text';
import { View } from '../views/View';
import type { WidgetRecord } from './types';

/** What a widget needs of the open questionnaire. */
export interface AnsweredQuestionnaire {
  id: string;
  answers: Backbone.Collection;
  getCurrentIGR(IG: string): number;
  queryAnswersByID(questionId: string): Backbone.Model[];
  [member: string]: any;
}

/** What a widget needs of the question that it answers. */
interface AnsweredQuestion {
  id: string;
  model: Backbone.Model;
  [member: string]: any;
}

export interface WidgetOptions {
  model: WidgetRecord | Backbone.Model;
  /** Receives the widget's element. */
  parent?: Element;
  question: AnsweredQuestion;
  questionnaire: AnsweredQuestionnaire;
  mandatory?: boolean;
}

/** Gives the key of the text that says what is wrong, or nothing. */
export type ValidationFunction = (widget: WidgetBase, params: any) => string | undefined;

/**
 * Takes the answer of one question. What is answered lives in the questionnaire's answers: a widget shows them,
 * whoever changed them, and is built anew for each display of its screen.
 *
 * A type gives its markup in `buildHTML`, shows the stored answer in `showAnswer` and takes input in `respond`.
 */
export class WidgetBase extends View {
  readonly parent?: Element;
  readonly questionnaire: AnsweredQuestionnaire;
  readonly answers = new Backbone.Collection<Backbone.Model>();
  private readonly question: AnsweredQuestion;
  private isMandatory: boolean;
  private isCompleted: boolean;

  constructor({ model, parent, question, questionnaire, mandatory = false }: WidgetOptions) {
    super({ model: model instanceof Backbone.Model ? model : new Backbone.Model(model) });
    this.$el.addClass(`widget ${this.model.get('className') ?? ''}`);
    this.parent = parent;
    this.question = question;
    this.questionnaire = questionnaire;
    this.answers.add(questionnaire.queryAnswersByID(question.id));
    this.isMandatory = mandatory;
    this.isCompleted = this.isAnswered();
    this.listenTo(this.answers, 'update change:response', this.refresh);
    this.listenTo(questionnaire.answers, 'remove', (answer) => this.answers.remove(answer));
  }

  getQuestion(): AnsweredQuestion {
    return this.question;
  }

  /** Whether the questionnaire may go on without an answer here. */
  get mandatory(): boolean {
    return this.isMandatory;
  }

  set mandatory(mandatory: boolean) {
    this.isMandatory = mandatory;
    this.trigger('change:state', this);
  }

  /** Whether the widget counts as answered. Study rules set it, too. */
  get completed(): boolean {
    return this.isCompleted;
  }

  set completed(completed: boolean) {
    this.isCompleted = completed;
    this.trigger('change:state', this);
  }

  get answer(): Backbone.Model | undefined {
    return this.answers.first();
  }

  /** Only ever set to nothing: the answer is dropped. */
  set answer(answer: undefined) {
    if (!answer) this.removeAllAnswers();
  }

  /** Gives the question an answer; without a response it is still to be filled. */
  addAnswer(item: { IT?: string; response?: string } = {}): Backbone.Model {
    const { IG, IT: questionIT, localOnly } = this.question.model.attributes as Partial<QuestionRecord>;
    const IT = item.IT || questionIT;
    const IGR = IG ? this.questionnaire.getCurrentIGR(IG) : 0;
    const answer = this.questionnaire.answers.add({
      question_id: this.question.id,
      questionnaire_id: this.questionnaire.id,
      response: item.response,
      ...(localOnly && { localOnly }),
      ...(IT && { IG, IGR, IT, OQ_Alias: [IG, IGR, IT].join('.') }),
    }) as unknown as Backbone.Model;
    this.answers.add(answer);
    return answer;
  }

  /** True when there was something to remove. */
  removeAllAnswers(): boolean {
    return this.removeAnswers([...this.answers.models]);
  }

  protected removeAnswers(answers: Backbone.Model[]): boolean {
    this.questionnaire.answers.remove(answers);
    this.answers.remove(answers);
    return answers.length > 0;
  }

  clear(): void {
    this.removeAllAnswers();
    this.showAnswer();
  }

  /** Draws the widget, again and again if need be: answers and flags stay. */
  override async render(): Promise<this> {
    const markup = await this.buildHTML();
    this.el.replaceChildren(...this.framed(markup));
    this.place();
    this.nameInputs();
    this.showAnswer();
    return this;
  }

  /** An input without a label of its own, or with a blank one, is announced with the question's text. */
  private nameInputs(): void {
    const name = this.el.closest('[aria-labelledby]')?.getAttribute('aria-labelledby');
    const typed = 'input:not([type=radio], [type=checkbox]), select, textarea';
    for (const input of this.el.querySelectorAll<HTMLInputElement>(typed)) {
      const isLabelled = [...(input.labels ?? [])].some((label) => label.textContent?.trim());
      if (name && !isLabelled) input.setAttribute('aria-labelledby', name);
    }
  }

  /** The widget's markup, without an answer in it. */
  protected buildHTML(): string | Promise<string> {
    return '';
  }

  /** Makes the drawn widget show what is answered. Must bear being called before the first drawing. */
  protected showAnswer(): void {}

  /** Takes the user's input; a type records it first, then lets this tell the study's rules. */
  async respond(_event?: JQuery.TriggeredEvent): Promise<void> {
    const { id } = this.question;
    const trigger = `QUESTIONNAIRE:Answered/${this.questionnaire.id}/${id}`;
    await fireTrigger(trigger, { answer: this.answers, question: id }, this.questionnaire);
  }

  /** Stores the question's one response; an empty one leaves the question unanswered. */
  protected record(response: string | undefined): void {
    if (!response) this.removeAllAnswers();
    else if (this.answer) this.answer.set({ response });
    else this.addAnswer({ response });
  }

  /** Asked when the user wants to go on: whether the answer can stand. If not, the user is told why. */
  validate(): boolean {
    const problem = this.problem();
    if (problem) {
      this.markInvalid();
      void this.refuse(problem).then(() => this.focusInvalid());
    }
    return !problem;
  }

  /** For readers; whatever changes the answer takes the mark away. */
  protected markInvalid(isInvalid = true): void {
    this.$('input, select, textarea').attr('aria-invalid', isInvalid ? 'true' : null);
  }

  /** Once the reason is told: the field then comes into view together with it. */
  protected focusInvalid(): void {
    this.$('[aria-invalid=true]:not([hidden])').first().trigger('focus');
  }

  /** The key of the text that says why the answer can't stand; empty when it can. */
  protected problem(): string {
    const { validationFunc, params } = this.model.get('validation') ?? {};
    const check: ValidationFunction | undefined = QV.Widget.ValidationFunctions[validationFunc];
    return check?.(this, params ?? {}) ?? '';
  }

  /** Tells why the answer can't stand. */
  protected async refuse(problem: string): Promise<void> {
    const text = await this.problemText(problem);
    const errors: Array<{ errorType: string; errString: string }> = this.model.get('validationErrors') ?? [];
    if (errors.some(({ errorType, errString }) => errorType === 'banner' && errString === problem)) {
      Banner.show({ text, type: 'error' });
      return;
    }
    this.$('.field-error[role=alert]').remove();
    this.$el.append(`<p class="field-error" role="alert">${text}</p>`);
  }

  protected problemText(problem: string): Promise<string> {
    return getStrings(problem, undefined, { namespace: this.questionnaire.id });
  }

  renderTemplate(name: string, values?: object): string {
    return templates.display(name, values);
  }

  /** Looks up records of texts, in which a name may also stand for a list of keys. */
  async i18n(
    keys: Record<string, TextRequest>,
    callback?: ((texts: any) => void) | null,
    options: { namespace?: string } = { namespace: this.questionnaire.id },
  ): Promise<any> {
    const names = Object.keys(keys);
    const found = await Promise.all(names.map((name) => getStrings(keys[name], undefined, options)));
    const texts = Object.fromEntries(names.map((name, position) => [name, found[position]]));
    callback?.(texts);
    return texts;
  }

  /** The text of a key that the record may lack, or that no bundle may hold: then nothing is shown. */
  async text(key?: string): Promise<string> {
    if (!key) return '';
    const text = await getStrings(key, undefined, { namespace: this.questionnaire.id });
    return text === `{{ ${key} }}` ? '' : text;
  }

  /** The label of the input with this id; without a text of its own the question is its label. */
  protected async labelMarkup(inputId: string): Promise<string> {
    const label = await this.text(this.model.get('label'));
    return label && `<label class="widget-label" for="${inputId}">${label}</label>`;
  }

  protected isAnswered(): boolean {
    return this.answers.some((answer) => Boolean(answer.get('response')));
  }

  private refresh(): void {
    this.$('.field-error[role=alert]').remove();
    this.markInvalid(false);
    this.showAnswer();
    this.completed = this.isAnswered();
  }

  protected place(): void {
    if (this.parent && this.el.parentElement !== this.parent) this.parent.append(this.el);
  }

  /** The markup inside the templates that the record names. A template that nobody registered is left out. */
  private framed(markup: string): Node[] {
    const { wrapper, container } = this.model.get('templates') ?? {};
    let content = nodes(markup);
    for (const name of [wrapper, container]) {
      if (!name || !templates.get(name)) continue;
      const frame = document.createElement('div');
      frame.innerHTML = this.renderTemplate(name);
      (frame.querySelector('[data-container]') ?? frame.firstElementChild ?? frame).append(...content);
      content = [...frame.childNodes];
    }
    return content;
  }
}

function nodes(markup: string): Node[] {
  const holder = document.createElement('div');
  holder.innerHTML = markup;
  return [...holder.childNodes];
}

/**
 * A parameter's value: it may stand in the record itself, come from a function or be named after one. Pictures may
 * have a value of their own.
 */
export async function resolveParameter(value: unknown): Promise<any> {
  const named = typeof value === 'string' && Object.hasOwn(QV.Widget.ParamFunctions, value);
  const source: any = named ? QV.Widget.ParamFunctions[value] : value;
  if (isScreenshotMode() && source?.screenshots) return source.screenshots.values[0];
  return typeof source === 'function' ? source() : (source?.evaluate?.() ?? source);
}

/** Makes a widget type available to questions and to whoever extends it. */
export function registerWidget(type: string, widget: new (options: WidgetOptions) => WidgetBase): void {
  QV.Widget[type] = widget;
  COOL.add(type, widget);
}

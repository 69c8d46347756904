import { View } from '../views/View';
import type { BaseQuestionnaireView } from './BaseQuestionnaireView';
import { QuestionView } from './QuestionView';
import type { ScreenRecord } from './types';

interface ScreenOptions {
  record: ScreenRecord;
  questionnaire: BaseQuestionnaireView;
}

/** One screen of a diary with its questions, built anew for each display. */
export class ScreenView extends View {
  readonly questions: QuestionView[];

  static {
    Object.assign(this.prototype, { tagName: 'section' });
  }

  constructor({ record, questionnaire }: ScreenOptions) {
    super({ className: `screen ${record.id} ${record.className ?? ''}`.trim() });
    this.questions = record.questions.map(
      ({ id, mandatory }) =>
        new QuestionView({ model: questionnaire.questionModel(id), questionnaire, mandatory }),
    );
    for (const question of this.questions) {
      this.listenTo(question, 'change:state', () => this.trigger('change:state'));
    }
  }

  /** Draws the questions into the given element, where widgets can already measure themselves. */
  async draw(parent: Element): Promise<this> {
    parent.replaceChildren(this.el);
    await Promise.all(this.questions.map((question) => question.render(this.el)));
    return this;
  }

  /** Whether every question that must be answered is. A question without a widget only informs. */
  isComplete(): boolean {
    return this.questions.every(({ widget }) => !widget?.mandatory || widget.completed);
  }

  /** Asks the widgets in turn whether their answers can stand; the first that refuses tells the user why. */
  async validate(): Promise<boolean> {
    for (const { widget } of this.questions) {
      if (widget && !(await widget.validate())) return false;
    }
    return true;
  }

  /** Readers then say the new screen's text first. False when it has none. */
  focusText(): boolean {
    const text = this.el.querySelector<HTMLElement>('.question-text');
    text?.focus({ preventScroll: true });
    return text !== null;
  }
}

import Backbone from 'backbone';
import { QuestionView } from '../questionnaire/QuestionView';
import type { QuestionRecord } from '../questionnaire/types';
import { templates } from '../text';
import { registerWidget, WidgetBase } from './WidgetBase';

templates.add({
  namespace: 'DEFAULT',
  name: 'MatrixQuestion',
  template: '<div class="matrix-question">{{ text }}</div>',
});

/** A grid of questions. Each cell stores an answer of its own; the matrix itself stores none. */
export class Matrix extends WidgetBase {
  questionViews: QuestionView[] = [];
  private drawn: Promise<unknown> = Promise.resolve();

  /** Drawings follow one another, since rules ask for the next before the last one is done. */
  override render(): Promise<this> {
    const drawing = this.drawn.catch(() => {}).then(() => this.draw());
    this.drawn = drawing;
    return drawing;
  }

  private async draw(): Promise<this> {
    for (const view of this.questionViews) view.remove();
    await super.render();
    const records: QuestionRecord[] = this.model.get('questions') ?? [];
    this.questionViews = records.map((record) => this.buildCell(record));
    await this.renderQuestions();
    this.judge();
    return this;
  }

  protected override buildHTML(): string {
    const { className = '', questionWidth = 'auto' } = this.model.attributes;
    return `<div class="matrix ${className} container-fluid" style="--question-width: ${questionWidth}"></div>`;
  }

  /** Whether a cell is required is decided for the matrix as a whole; rules then tell single cells apart. */
  private buildCell(record: QuestionRecord): QuestionView {
    const { questionnaire, mandatory } = this;
    const cell = new QuestionView({
      model: new Backbone.Model({ templates: { question: 'DEFAULT:MatrixQuestion' }, ...record }),
      questionnaire: questionnaire as any,
      mandatory,
    });
    this.listenTo(cell, 'change:state', this.judge);
    return cell;
  }

  /** Draws the cells in their order. */
  async renderQuestions(): Promise<void> {
    const grid = this.el.querySelector('.container-fluid')!;
    for (const view of this.questionViews) await view.render(grid);
  }

  private judge(): void {
    this.completed = this.questionViews.every(
      ({ widget }) => widget && (widget.completed || !widget.mandatory),
    );
  }

  override removeAllAnswers(): boolean {
    const removed = this.questionViews.map(({ widget }) => widget?.removeAllAnswers());
    return removed.includes(true);
  }

  override validate(): boolean {
    return this.questionViews.every(({ widget }) => widget?.validate() ?? true) && super.validate();
  }

  override remove(): this {
    for (const view of this.questionViews) view.remove();
    return super.remove();
  }
}

registerWidget('Matrix', Matrix);

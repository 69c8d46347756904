import type Backbone from 'backbone';
import { QV } from '@/application';
import { getStrings, templates } from '../text';
import { View } from '../views/View';
import type { WidgetBase } from '../widgets/WidgetBase';
import type { BaseQuestionnaireView } from './BaseQuestionnaireView';

interface QuestionOptions {
  /** The question's record, as a model. */
  model: Backbone.Model;
  questionnaire: BaseQuestionnaireView;
  mandatory?: boolean;
}

/** One question on a screen, or one cell of a matrix: its texts and, unless it only informs, its widget. */
export class QuestionView extends View {
  declare id: string;
  declare widget?: WidgetBase;
  readonly mandatory: boolean;
  private readonly questionnaire: BaseQuestionnaireView;

  constructor({ model, questionnaire, mandatory = false }: QuestionOptions) {
    super({ model, id: model.get('id'), className: `question ${model.get('className') ?? ''}`.trim() });
    this.questionnaire = questionnaire;
    this.mandatory = mandatory;
  }

  getQuestionnaire(): BaseQuestionnaireView {
    return this.questionnaire;
  }

  /**
   * Draws the question, with a new widget that takes up the stored answer: at the end of the given element, or
   * where it stands.
   */
  override async render(parent?: string | Element): Promise<this> {
    if (parent) this.$el.appendTo(parent as Element);
    this.el.innerHTML = await this.markup();
    if (this.el.querySelector('.question-text')) {
      this.$el.attr({ role: 'group', 'aria-labelledby': `${this.id}-text` });
    }
    await this.renderWidget();
    return this;
  }

  private async markup(): Promise<string> {
    const [title, texts] = await Promise.all([this.texts('title'), this.texts('text')]);
    const template = this.model.get('templates')?.question;
    const content = '<div class="question-content"></div>';
    if (template) return texts.length ? this.fill(template, texts) + content : content;
    const [text, foot] = texts;
    return [
      title.length ? `<h2 class="question-title">${title[0]}</h2>` : '',
      text?.trim() ? this.fill('Question', [text]) : '',
      content,
      foot === undefined ? '' : `<div class="question-foot">${foot}</div>`,
    ].join('');
  }

  private fill(template: string, texts: string[]): string {
    const name = template.includes(':') ? template : `DEFAULT:${template}`;
    return templates.display(name, { id: this.id, text: texts.join(''), texts });
  }

  /** The texts of a field that holds a key, a list of keys or nothing. */
  private texts(field: string): Promise<string[]> {
    const keys = [this.model.get(field) ?? []].flat().filter((key) => key !== '');
    return getStrings(keys, null, { namespace: this.questionnaire.id });
  }

  private async renderWidget(): Promise<void> {
    const record = this.model.get('widget');
    if (!record) return;
    const Widget = QV.Widget[record.type];
    if (!Widget) throw new Error(`Question "${this.id}" asks for an unknown widget, "${record.type}"`);
    this.widget?.remove();
    this.widget = new Widget({
      model: record,
      parent: this.el.querySelector('.question-content'),
      question: this,
      questionnaire: this.questionnaire,
      mandatory: this.mandatory,
    }) as WidgetBase;
    this.listenTo(this.widget, 'change:state', () => this.trigger('change:state', this));
    await this.widget.render();
  }

  override remove(): this {
    this.widget?.remove();
    return super.remove();
  }
}

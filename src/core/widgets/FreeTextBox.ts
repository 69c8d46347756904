/*
 * Draws a labelled textarea, three rows high by default, whose input events go to the inherited
 * sanitize handler.
 */
import { attributeMarkup, TextBox } from './TextBox';
import { registerWidget } from './WidgetBase';

/** A text of several lines. */
export class FreeTextBox extends TextBox {
  static {
    // Set on the prototype because an instance field would come only after the base constructor.
    Object.assign(this.prototype, { events: { 'input textarea': 'sanitize' } });
  }

  protected override async buildHTML(): Promise<string> {
    const placeholder = await this.text(this.model.get('placeholder'));
    const attributes = attributeMarkup({ id: this.inputId, placeholder, rows: this.model.get('rows') ?? 3 });
    return `${await this.labelMarkup(this.inputId)}<textarea class="form-control" ${attributes}></textarea>`;
  }
}

registerWidget('FreeTextBox', FreeTextBox);

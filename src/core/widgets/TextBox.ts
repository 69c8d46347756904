import { escapeHtml } from '../text';
import { WidgetBase } from './WidgetBase';

/** What distinguishes the input of one text box from another's. */
export type InputAttributes = Record<string, string | number | boolean | undefined>;

/** One line of typed text. Keys that the widget doesn't accept never reach the answer. */
export class TextBox extends WidgetBase {
  static {
    Object.assign(this.prototype, { events: { 'input input[type=tel], input[type=text]': 'sanitize' } });
  }

  protected get inputId(): string {
    return `${this.model.id}_input`;
  }

  protected get input(): HTMLInputElement | HTMLTextAreaElement | null {
    return this.el.querySelector('input, textarea');
  }

  protected inputAttributes(): InputAttributes | Promise<InputAttributes> {
    return { type: 'text' };
  }

  protected override async buildHTML(): Promise<string> {
    const [label, placeholder, own] = await Promise.all([
      this.labelMarkup(this.inputId),
      this.text(this.model.get('placeholder')),
      this.inputAttributes(),
    ]);
    const attributes = attributeMarkup({ id: this.inputId, placeholder, autocomplete: 'off', ...own });
    return `${label}<input class="form-control" ${attributes}>`;
  }

  protected override showAnswer(): void {
    const response = this.answer?.get('response') ?? '';
    if (this.input && this.input.value !== response) this.input.value = response;
  }

  checkEnteredKey(character: string): boolean {
    const allowed = this.model.get('allowedKeyRegex');
    return !allowed || new RegExp(allowed).test(character);
  }

  /** Runs on every change of the text. */
  sanitize(event: JQuery.TriggeredEvent): unknown {
    const input = event.target as HTMLInputElement;
    const maxLength = this.model.get('maxLength') ?? Number.POSITIVE_INFINITY;
    const accepted = [...input.value].filter((character) => this.checkEnteredKey(character));
    const text = accepted.slice(0, maxLength).join('');
    if (input.value !== text) input.value = text;
    return this.respond(event);
  }

  /** A record may name the pattern that the whole text has to keep. */
  protected override problem(): string {
    const response = this.answer?.get('response');
    const pattern = this.model.get('validateRegex');
    const isKept = !response || !pattern || new RegExp(`^(?:${pattern})$`).test(response);
    return isKept ? super.problem() : 'INVALID_ENTRY';
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    this.record(event.target.value);
    return super.respond(event);
  }
}

/** True stands for an attribute without a value; false, nothing and "" leave it out. */
export function attributeMarkup(attributes: InputAttributes): string {
  return Object.entries(attributes)
    .filter(([, value]) => value !== undefined && value !== false && value !== '')
    .map(([name, value]) => (value === true ? name : `${name}="${escapeHtml(value)}"`))
    .join(' ');
}

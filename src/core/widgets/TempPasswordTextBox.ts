import { type InputAttributes, TextBox } from './TextBox';
import { registerWidget } from './WidgetBase';

const MARKS = 'has-success has-warning has-error';

/** A password that one user chooses for another, which stays disabled until the study's rules free it. */
export class TempPasswordTextBox extends TextBox {
  static {
    const typed = 'input input[type=tel], input[type=text]';
    Object.assign(this.prototype, {
      events: { [typed]: 'sanitize', 'input input[type=password]': 'sanitize' },
    });
  }

  /** The key of the text that says what the password may look like. */
  protected get rule(): string {
    return 'CREATE_PERMANENT_PASSWORD';
  }

  protected override inputAttributes(): InputAttributes {
    const { disabled = false, configuration, getRoleInputType } = this.model.attributes;
    const isNumeric = getRoleInputType?.() === 'number';
    const shown = isNumeric ? 'tel' : 'text';
    return {
      type: configuration?.obfuscate === false ? shown : 'password',
      inputmode: isNumeric ? 'numeric' : undefined,
      'data-secret': true,
      'aria-describedby': this.rule && `${this.inputId}-hint`,
      disabled,
      readonly: disabled,
    };
  }

  protected override async buildHTML(): Promise<string> {
    const [markup, rule] = await Promise.all([super.buildHTML(), this.text(this.rule)]);
    const hint = rule && `<p class="field-hint" id="${this.inputId}-hint">${rule}</p>`;
    return `${markup.replace('<input', '<div class="input-box"><input')}</div>${hint}`;
  }

  /** The rule under the input turns red; a message elsewhere would cover the next field. */
  protected override async refuse(problem: string): Promise<void> {
    const hint = this.$('.field-hint');
    if (hint.length === 0) return super.refuse(problem);
    hint.addClass('field-error');
  }

  protected override showAnswer(): void {
    super.showAnswer();
    this.$('.field-hint').removeClass('field-error');
    this.mark(this.answer ? this.problem() === '' : undefined);
  }

  /** Shows beside the input whether its text can stand; nothing typed has no mark. */
  private mark(isValid?: boolean): void {
    const box = this.$('.input-box').removeClass(`has-feedback ${MARKS}`);
    box.children('.form-control-feedback').remove();
    if (isValid === undefined) return;
    box.addClass(`has-feedback ${isValid ? 'has-success' : 'has-warning'}`);
    box.append(`<span class="form-control-feedback" aria-hidden="true">${isValid ? '✓' : '!'}</span>`);
  }
}

registerWidget('TempPasswordTextBox', TempPasswordTextBox);

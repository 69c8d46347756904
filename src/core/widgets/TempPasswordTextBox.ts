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

  protected override inputAttributes(): InputAttributes {
    const { disabled = false, configuration, getRoleInputType } = this.model.attributes;
    const isNumeric = getRoleInputType?.() === 'number';
    const shown = isNumeric ? 'tel' : 'text';
    return {
      type: configuration?.obfuscate === false ? shown : 'password',
      inputmode: isNumeric ? 'numeric' : undefined,
      'data-secret': true,
      disabled,
      readonly: disabled,
    };
  }

  protected override async buildHTML(): Promise<string> {
    const markup = await super.buildHTML();
    return `${markup.replace('<input', '<div class="input-box"><input')}</div>`;
  }

  protected override showAnswer(): void {
    super.showAnswer();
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

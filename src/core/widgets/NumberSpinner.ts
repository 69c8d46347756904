import { NumericTextBox } from './NumericTextBox';
import { registerWidget, type WidgetOptions } from './WidgetBase';

/** A number to type or to step to. */
export class NumberSpinner extends NumericTextBox {
  static {
    const events = { 'input input[type=tel], input[type=text]': 'sanitize', 'click .step': 'step' };
    Object.assign(this.prototype, { events });
  }

  constructor(options: WidgetOptions) {
    super(options);
    const { inputOptions, spinnerInputOptions = inputOptions } = this.model.attributes;
    const { min, max, step } = spinnerInputOptions?.[0] ?? {};
    this.model.set({ min, max, step });
  }

  protected override async buildHTML(): Promise<string> {
    const button = (way: string, sign: string) =>
      `<button type="button" id="${this.model.id}_step${way}" class="btn step" value="${way}" aria-label="${sign}1">${sign}</button>`;
    return `${await super.buildHTML()}<div class="steps">${button('-1', '−')}${button('1', '+')}</div>`;
  }

  /** The first step shows the default value. */
  step(event: JQuery.TriggeredEvent): Promise<void> {
    const { min, max, step = 1, defaultVal = 0 } = this.model.attributes;
    const current = this.answer ? Number(this.answer.get('response')) : Number.NaN;
    const next = current + Number(event.currentTarget.value) * Number(step);
    const value = Number.isNaN(current) ? defaultVal : Math.min(Math.max(next, min), max);
    this.input!.value = String(value);
    return this.respond({ ...event, target: this.input } as JQuery.TriggeredEvent);
  }
}

registerWidget('NumberSpinner', NumberSpinner);

/*
 * Lets a number be typed, stepped or picked on a wheel, as the model's embedded flag decides.
 * Embedded, the inherited input stands beside optional step buttons, and a step writes its value
 * into the input before responding for it. Otherwise a picker box is drawn, and a click on it
 * opens a wheel filled from the configured range.
 */
import { NumericTextBox } from './NumericTextBox';
import { chooseValue, PICKER_BOX, pickerBoxMarkup } from './pickers/pickerBox';
import { wheel } from './pickers/wheel';
import { registerWidget, type WidgetOptions } from './WidgetBase';

/** A result of decimals without the tail that computing leaves: 0.1 + 0.2 is 0.3. */
const exact = (value: number): number => Number(value.toFixed(9));

/** A number to type or to step to or, unless it is embedded in the screen, to choose on a wheel. */
export class NumberSpinner extends NumericTextBox {
  static {
    const events = { 'input input[type=tel], input[type=text]': 'sanitize', 'click .step': 'step' };
    Object.assign(this.prototype, { events });
  }

  constructor(options: WidgetOptions) {
    super(options);
    const { inputOptions, spinnerInputOptions = inputOptions } = this.model.attributes;
    // Only the first entry counts. Its settings are merged into the model, where the other methods
    // read them.
    this.model.set(spinnerInputOptions?.[0] ?? {});
    // Apart from the event map: what counts is the choice, which the hidden input tells.
    this.$el.on('click', PICKER_BOX, () => void this.openPicker());
  }

  protected override async buildHTML(): Promise<string> {
    const { embedded = true, showButtons = true, buttonLayout = 'horizontal' } = this.model.attributes;
    if (!embedded) {
      const label = await this.labelMarkup(`${this.inputId}_box`);
      return `${label}${pickerBoxMarkup({ id: this.inputId, type: 'tel' }, 'number-box')}`;
    }
    const button = (way: string, sign: string) =>
      `<button type="button" id="${this.model.id}_step${way}" class="btn step" value="${way}" aria-label="${sign}1">${sign}</button>`;
    const buttons = showButtons ? `${button('-1', '−')}${button('1', '+')}` : '';
    return `<div class="stepper" data-layout="${buttonLayout}">${await super.buildHTML()}${buttons}</div>`;
  }

  protected override showAnswer(): void {
    super.showAnswer();
    this.$(PICKER_BOX).val(this.answer?.get('response') ?? '');
  }

  /** The first step shows the default value. */
  step(event: JQuery.TriggeredEvent): Promise<void> {
    const { min, max, step = 1, defaultVal = 0 } = this.model.attributes;
    const current = this.answer ? Number(this.answer.get('response')) : Number.NaN;
    // Rounded so that 0.2 plus a step of 0.1 gives 0.3 and not 0.30000000000000004. Without an
    // answer this is NaN and goes unused.
    const next = exact(current + Number(event.currentTarget.value) * Number(step));
    const value = Number.isNaN(current) ? defaultVal : Math.min(Math.max(next, min), max);
    this.input!.value = String(value);
    // The copied event names the input as its target, since the click itself came from a button.
    return this.respond({ ...event, target: this.input } as JQuery.TriggeredEvent);
  }

  private values(): string[] {
    const { min = 0, max = 100, step = 1, precision = 0 } = this.model.attributes;
    // From 0 to 0.3 in steps of 0.1 the division gives 2.9999999999999996. Rounded first, it is 3
    // and the count 4; floored directly, it would lose the last value.
    const count = Math.floor(exact((max - min) / Number(step))) + 1;
    return Array.from({ length: count }, (_, index) => (min + index * Number(step)).toFixed(precision));
  }

  private async openPicker(): Promise<void> {
    const { labels, defaultVal = 0, precision = 0 } = this.model.attributes;
    const label = await this.text(labels?.labelOne);
    const items = this.values().map((value) => ({ value, text: value }));
    // Formatted like the wheel's values so that it can equal one of them: with precision 1, 5
    // becomes "5.0".
    const start = Number(this.answer?.get('response') ?? defaultVal).toFixed(precision);
    await chooseValue(this, this.input!, wheel(items, start, label), 'input');
  }
}

registerWidget('NumberSpinner', NumberSpinner);

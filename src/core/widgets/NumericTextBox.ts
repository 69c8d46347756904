import { NotifyView } from '../messages';
import { getStrings } from '../text';
import { type InputAttributes, TextBox } from './TextBox';
import { registerWidget, resolveParameter } from './WidgetBase';

const BOUNDS = ['min', 'max'] as const;

/** A number within bounds. One outside them is kept as typed, and refused when the user wants to go on. */
export class NumericTextBox extends TextBox {
  /** Whether the answer is a number that the question allows. */
  get isInputValid(): boolean {
    const response = this.answer?.get('response');
    const { min, max } = this.model.attributes;
    const number = response ? Number(response) : Number.NaN;
    return !Number.isNaN(number) && !(number < min) && !(number > max);
  }

  override async render(): Promise<this> {
    await this.setupModel();
    return super.render();
  }

  /** Bounds may have to be worked out first. */
  async setupModel(): Promise<void> {
    for (const bound of BOUNDS) {
      const value = await resolveParameter(this.model.get(bound));
      if (value !== undefined) this.model.set(bound, Number(value));
    }
    this.validateModel();
  }

  /** Fails for a configuration that no number could satisfy. */
  validateModel(): void {
    const { id, min, max } = this.model.attributes;
    if (BOUNDS.some((bound) => Number.isNaN(this.model.get(bound))) || min > max) {
      throw new Error(`The numeric text box "${id}" has no valid range: ${min} to ${max}`);
    }
  }

  protected override inputAttributes(): InputAttributes {
    return { type: 'tel', inputmode: this.takesFractions() ? 'decimal' : 'numeric' };
  }

  private takesFractions(): boolean {
    return !Number.isInteger(Number(this.model.get('step') ?? 1));
  }

  override checkEnteredKey(character: string): boolean {
    if (this.model.get('allowedKeyRegex')) return super.checkEnteredKey(character);
    if (/\d/.test(character)) return true;
    return (character === '.' && this.takesFractions()) || (character === '-' && this.model.get('min') < 0);
  }

  override validate(): boolean {
    if (this.answer && !this.isInputValid) {
      this.markInvalid();
      void this.explain();
      return false;
    }
    return super.validate();
  }

  private async explain(): Promise<void> {
    const { min, max } = this.model.attributes;
    const [invalid, ok] = await getStrings(['INVALID_ENTRY', 'OK']);
    const range = min === undefined || max === undefined ? '' : `: <bdi>${min} – ${max}</bdi>`;
    await new NotifyView().show({ body: `${invalid}${range}`, ok, type: 'error' });
    this.input?.focus();
  }
}

registerWidget('NumericTextBox', NumericTextBox);

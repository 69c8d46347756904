/*
 * Adds a numeric range to the text box. Before each drawing the bounds are resolved and written
 * back to the model as numbers, and an impossible range makes the render fail. An answer outside
 * the range is reported by problem, and refuse then shows a notice that names the bounds where
 * both are known.
 */
import { NotifyView } from '../messages';
import { getText } from '../text';
import { OUT_OF_RANGE, outOfRange } from './rangeProblem';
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
    // Written as negated comparisons because a comparison with an undefined bound is false, so a
    // missing bound sets no limit: with min 1 and no max, 500 passes. An empty answer has become
    // NaN and fails.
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
      // A missing bound has to stay undefined, since Number would make it NaN and validateModel
      // would throw.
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
    // A step of 0.5 admits fractions; a step of 1, or none, does not.
    return !Number.isInteger(Number(this.model.get('step') ?? 1));
  }

  override checkEnteredKey(character: string): boolean {
    if (this.model.get('allowedKeyRegex')) return super.checkEnteredKey(character);
    if (/\d/.test(character)) return true;
    return (character === '.' && this.takesFractions()) || (character === '-' && this.model.get('min') < 0);
  }

  protected override problem(): string {
    // An empty answer is not out of range; whether it may stay empty is left to the inherited
    // check.
    return this.answer && !this.isInputValid ? OUT_OF_RANGE : super.problem();
  }

  protected override async refuse(problem: string): Promise<void> {
    if (problem !== OUT_OF_RANGE) return super.refuse(problem);
    const [body, ok] = await Promise.all([this.problemText(problem), getText('OK')]);
    await new NotifyView().show({ body, ok, type: 'error' });
  }

  protected override problemText(problem: string): Promise<string> {
    if (problem !== OUT_OF_RANGE) return super.problemText(problem);
    const { min, max } = this.model.attributes;
    const hasRange = min !== undefined && max !== undefined;
    return hasRange ? outOfRange(String(min), String(max)) : getText('INVALID_ENTRY');
  }
}

registerWidget('NumericTextBox', NumericTextBox);

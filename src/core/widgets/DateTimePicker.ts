import $ from 'jquery';
import { getStrings } from '../text';
import { attributeMarkup } from './TextBox';
import { registerWidget, resolveParameter, WidgetBase, type WidgetOptions } from './WidgetBase';

type Part = 'date' | 'time';

const LABELS = { date: 'DATE_LBL', time: 'TIME_LBL' };
const PARTS = { date: /^\d{4}-\d\d-\d\d/, time: /(?<=^|T)\d\d:\d\d/ };

/** How to recognise an input of these widgets, whatever its type. */
export const PICKER_INPUT = 'input[data-role=date-picker]';

/** The part of a date text that one input holds; texts in other forms are read as dates first. */
function partOf(part: Part, text: string): string {
  const date = new Date(text);
  const isForeign = !/^(\d{4}-|\d\d:)/.test(text) && !Number.isNaN(date.getTime());
  return PARTS[part].exec(isForeign ? date.ISOLocalTZStamp() : text)?.[0] ?? '';
}

/**
 * A date, a time or both, as local ISO text. A date alone carries midnight, so that it reads as the same day in
 * every time zone.
 */
export class DateTimePicker extends WidgetBase {
  /** The answer as a date, and as its inputs show it; a type has the texts of its own inputs only. */
  dateObj?: Date;
  declare localizedDate?: string;
  declare localizedTime?: string;
  private bounds: { min?: string; max?: string } = {};

  static {
    Object.assign(this.prototype, {
      events: { [`change ${PICKER_INPUT}`]: 'respond', [`click ${PICKER_INPUT}`]: 'startAtDefault' },
    });
  }

  constructor(options: WidgetOptions) {
    super(options);
    if (this.parts.includes('date')) this.localizedDate = '';
    if (this.parts.includes('time')) this.localizedTime = '';
  }

  protected get parts(): readonly Part[] {
    return ['date', 'time'];
  }

  /** Bounds may depend on the current time, so they are worked out anew for each answer. */
  private async updateBounds(): Promise<void> {
    const { paramFunctions = {}, configuration = {}, minDate, maxDate } = this.model.attributes;
    const [min, max] = await Promise.all(
      [
        paramFunctions.min ?? configuration.minTime ?? minDate,
        paramFunctions.max ?? configuration.maxTime ?? maxDate,
      ].map(resolveParameter),
    );
    this.bounds = { min, max };
  }

  protected override async buildHTML(): Promise<string> {
    await this.updateBounds();
    const labels = this.model.get('showLabels')
      ? await getStrings(this.parts.map((part) => LABELS[part]))
      : [];
    return this.parts.map((part, position) => this.inputMarkup(part, labels[position])).join('');
  }

  private inputMarkup(part: Part, label?: string): string {
    const id = `${this.model.id}_${part}`;
    const { min = '', max = '' } = part === this.parts[0] ? this.bounds : {};
    const attributes = attributeMarkup({
      id,
      type: part,
      class: `form-control ${part}-input`,
      'data-role': 'date-picker',
      min: partOf(part, min),
      max: partOf(part, max),
    });
    return `${label ? `<label class="widget-label" for="${id}">${label}</label>` : ''}<input ${attributes}>`;
  }

  private input(part: Part): HTMLInputElement | null {
    return this.el.querySelector(`.${part}-input`);
  }

  protected override showAnswer(): void {
    const response = this.answer?.get('response') ?? '';
    for (const part of this.parts) {
      const value = partOf(part, response);
      const input = this.input(part);
      if (input && input.value !== value) input.value = value;
      this[part === 'date' ? 'localizedDate' : 'localizedTime'] = value;
    }
    this.dateObj = response && this.parts.includes('date') ? new Date(response) : undefined;
  }

  /** Whoever opens an empty picker finds the default value there, and may leave it at that. */
  async startAtDefault(event: JQuery.TriggeredEvent): Promise<void> {
    const { configuration, initialDate } = this.model.attributes;
    const input = event.target as HTMLInputElement;
    const value = await resolveParameter(configuration?.defaultValue ?? initialDate);
    if (input.value || !value) return;
    input.value = partOf(input.type as Part, value);
    // As if it had been entered, so that whoever watches the page hears of it too.
    if (input.value) $(input).trigger('change');
  }

  override async respond(event: JQuery.TriggeredEvent): Promise<void> {
    const values = this.parts.map((part) => this.input(part)!.value);
    // Half an answer is none yet, and stays in its input.
    if (values.includes('') && !this.answer) return;
    this.record(values.includes('') ? undefined : this.responseOf(values));
    await Promise.all([super.respond(event), this.updateBounds()]);
  }

  protected responseOf([first, second]: string[]): string {
    return this.parts[0] === 'time' ? `${first}:00` : `${first}T${second ?? '00:00'}:00`;
  }

  /** Times alone are compared as texts; their range may reach over midnight. */
  protected override problem(): string {
    const response = this.answer?.get('response');
    const { min, max } = this.bounds;
    if (!response || !min || !max) return super.problem();
    const [value, from, to] = [response, min, max].map((text) =>
      this.parts[0] === 'time' ? text : new Date(text).getTime(),
    );
    const isWithin = from <= to ? value >= from && value <= to : value >= from || value <= to;
    return isWithin ? super.problem() : 'INVALID_ENTRY';
  }
}

registerWidget('DateTimePicker', DateTimePicker);

import { formatPattern } from '../dates/formatPattern';
import { getStrings, strings } from '../text';
import { calendar } from './pickers/calendar';
import { clock } from './pickers/clock';
import type { Picker } from './pickers/PickerDialog';
import { chooseValue, pickerBoxMarkup } from './pickers/pickerBox';
import { OUT_OF_RANGE, outOfRange } from './rangeProblem';
import { registerWidget, resolveParameter, WidgetBase, type WidgetOptions } from './WidgetBase';

export type Part = 'date' | 'time';

const LABELS = { date: 'DATE_LBL', time: 'TIME_LBL' };
const TITLES = { date: 'titleDateDialogLabel', time: 'titleTimeDialogLabel' } as const;
const FORMATS = { date: 'dateFormat', time: 'timeOutput' } as const;
const PARTS = { date: /^\d{4}-\d\d-\d\d/, time: /(?<=^|T)\d\d:\d\d/ };
/** A date or time as some calendar and clock show it, without the place's offset. */
const LOCAL_TEXT = /^(\d{4}-\d\d-\d\d(T[\d:.]+)?|\d\d:[\d:]+)$/;

/** How to recognise an input that holds an answer of these widgets. */
export const PICKER_INPUT = 'input[data-role=date-picker]';

/** The part of a date text that one input holds, as this place's calendar and clock show it. */
export function partOf(part: Part, text: string): string {
  const date = new Date(text);
  const isElsewhere = !LOCAL_TEXT.test(text) && !Number.isNaN(date.getTime());
  return PARTS[part].exec(isElsewhere ? date.ISOLocalTZStamp() : text)?.[0] ?? '';
}

/**
 * A date, a time or both, as local ISO text. A date alone carries midnight, so that it reads as the same day in
 * every time zone.
 */
export class DateTimePicker extends WidgetBase {
  /** The answer as a date, and as its boxes show it; a type has the texts of its own boxes only. */
  dateObj?: Date;
  declare localizedDate?: string;
  declare localizedTime?: string;
  protected bounds = { min: '', max: '' };

  static {
    Object.assign(this.prototype, { events: { [`change ${PICKER_INPUT}`]: 'respond' } });
  }

  constructor(options: WidgetOptions) {
    super(options);
    if (this.parts.includes('date')) this.localizedDate = '';
    if (this.parts.includes('time')) this.localizedTime = '';
    // Apart from the event map: what counts is the choice, which the hidden input tells.
    for (const part of this.parts) this.$el.on('click', `.${part}-box`, () => void this.openPicker(part));
  }

  protected get parts(): readonly Part[] {
    return ['date', 'time'];
  }

  /** Bounds may depend on the current time, so they are worked out anew for each answer. */
  private async updateBounds(): Promise<void> {
    const { paramFunctions = {}, configuration = {}, minDate, maxDate } = this.model.attributes;
    const [min = '', max = ''] = await Promise.all(
      [
        paramFunctions.min ?? configuration.minTime ?? minDate,
        paramFunctions.max ?? configuration.maxTime ?? maxDate,
      ].map(resolveParameter),
    );
    this.bounds = { min, max };
  }

  protected override async buildHTML(): Promise<string> {
    await this.updateBounds();
    const labels = await getStrings(this.parts.map((part) => LABELS[part]));
    return this.parts.map((part, position) => this.inputMarkup(part, labels[position])).join('');
  }

  private inputMarkup(part: Part, label: string): string {
    const id = `${this.model.id}_${part}`;
    const input = { id, type: part, class: `${part}-input`, 'data-role': 'date-picker' };
    const isShown = this.model.get('showLabels');
    return `<label class="widget-label" ${isShown ? '' : 'data-unseen'} for="${id}_box">${label}</label>
      ${pickerBoxMarkup(input, `${part}-box`)}`;
  }

  private input(part: Part): HTMLInputElement | null {
    return this.el.querySelector(`.${part}-input`);
  }

  protected override showAnswer(): void {
    const response = this.answer?.get('response') ?? '';
    for (const part of this.parts) {
      const value = response && this.enteredValue(part, response);
      const input = this.input(part);
      if (input && input.value !== value) input.value = value;
    }
    this.dateObj = response && this.parts.includes('date') ? new Date(response) : undefined;
    this.showBoxes();
  }

  private showBoxes(): void {
    for (const part of this.parts) {
      const text = this.display(part, this.input(part)?.value ?? '');
      this.$(`.${part}-box`).val(text);
      this[part === 'date' ? 'localizedDate' : 'localizedTime'] = text;
    }
  }

  /** The input's value for a stored answer. */
  protected enteredValue(part: Part, response: string): string {
    return partOf(part, response);
  }

  /** An input's value as the patient reads it. */
  protected display(part: Part, value: string): string {
    const format = strings.dates({ dateConfigs: {} })[FORMATS[part]];
    if (!value || !format) return value;
    const date = new Date(part === 'date' ? `${value}T00:00` : `2000-01-01T${value}`);
    return formatPattern(date, format, strings.dates({ dates: {} }));
  }

  /** An empty picker starts at the default value, which is no answer before it is set. */
  private async openPicker(part: Part): Promise<void> {
    const { configuration, initialDate } = this.model.attributes;
    const [initial] = await Promise.all([
      resolveParameter(configuration?.defaultValue ?? initialDate),
      this.updateBounds(),
    ]);
    const input = this.input(part)!;
    const picker = await this.picker(part, input.value || partOf(part, initial ?? ''));
    await chooseValue(this, input, picker, 'change', strings.dates({ dates: {} })[TITLES[part]]);
  }

  /** What a part is chosen with. */
  protected picker(part: Part, start: string): Picker | Promise<Picker> {
    if (part === 'time') return clock(start || partOf('time', new Date().ISOLocalTZStamp()));
    const { min, max } = this.bounds;
    return calendar({ start, min: partOf('date', min), max: partOf('date', max) });
  }

  override async respond(event: JQuery.TriggeredEvent): Promise<void> {
    const values = this.parts.map((part) => this.input(part)!.value);
    // Half an answer is none yet, and stays in its input.
    if (values.includes('') && !this.answer) return this.showBoxes();
    this.record(values.includes('') ? undefined : this.responseOf(values));
    await Promise.all([super.respond(event), this.updateBounds()]);
  }

  protected responseOf([first, second]: string[]): string {
    return this.parts[0] === 'time' ? `${first}:00` : `${first}T${second ?? '00:00'}:00`;
  }

  /** Texts are compared, so that a day is the same one in every time zone. A range of times may reach over midnight. */
  protected override problem(): string {
    const response = this.answer?.get('response');
    const { min, max } = this.bounds;
    if (!response || !min || !max) return super.problem();
    const [value, from, to] = [
      this.parts.map((part) => this.enteredValue(part, response)),
      ...[min, max].map((bound) => this.parts.map((part) => partOf(part, bound))),
    ].map((parts) => parts.join(' '));
    const isWithin = from <= to ? value >= from && value <= to : value >= from || value <= to;
    return isWithin ? super.problem() : OUT_OF_RANGE;
  }

  protected override problemText(problem: string): Promise<string> {
    if (problem !== OUT_OF_RANGE) return super.problemText(problem);
    const [from, to] = [this.bounds.min, this.bounds.max].map((bound) =>
      this.parts.map((part) => this.display(part, partOf(part, bound))).join(' '),
    );
    return outOfRange(from, to);
  }
}

registerWidget('DateTimePicker', DateTimePicker);

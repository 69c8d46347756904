/*
 * Lets a day be picked from a wheel instead of a calendar. Inside the widget a day is ISO text
 * such as 2024-03-05; it is turned into the record's storage format when answered, and back again
 * when shown or checked against the bounds. The format for display is separate and never affects
 * what is stored.
 */
import { convertToDate } from '../dates/dates';
import { formatTokens, readTokens } from '../dates/formatTokens';
import { strings, toPair } from '../text';
import type { DateLabels } from '../text/types';
import { DatePicker } from './DatePicker';
import { type Part, partOf } from './DateTimePicker';
import type { Picker } from './pickers/PickerDialog';
import { wheel } from './pickers/wheel';
import { registerWidget, resolveParameter } from './WidgetBase';

/** Where a record names no bounds, the wheel reaches so many days back and ahead. */
const REACH = 366;

const dayAfter = (day: string, days: number): string => {
  // Noon keeps clear of clock changes around midnight. setDate carries over month ends: 2024-01-31
  // plus 1 gives 2024-02-01.
  const date = new Date(`${day}T12:00`);
  date.setDate(date.getDate() + days);
  return partOf('date', date.ISOLocalTZStamp());
};

/** A day on a wheel, stored in the record's own format as the calendar date alone. */
export class DateSpinner extends DatePicker {
  private displayFormat?: string;

  protected override async buildHTML(): Promise<string> {
    // Resolved before the base class builds the boxes, because display cannot wait for it.
    this.displayFormat = await resolveParameter(this.model.get('displayFormat'));
    return super.buildHTML();
  }

  private days(): string[] {
    const today = partOf('date', new Date().ISOLocalTZStamp());
    // Without bounds the list runs from 366 days back to 366 ahead, 733 days with today.
    const first = partOf('date', this.bounds.min) || dayAfter(today, -REACH);
    const last = partOf('date', this.bounds.max) || dayAfter(today, REACH);
    const days = [first];
    // ISO days sort as text in calendar order. If the last day lies before the first, the list
    // holds the first alone.
    while (days.at(-1)! < last) days.push(dayAfter(days.at(-1)!, 1));
    return days;
  }

  protected override async picker(_part: Part, start: string): Promise<Picker> {
    const [format, label] = await Promise.all([
      resolveParameter(this.model.get('dateFormat')),
      this.text(this.model.get('label')),
    ]);
    const items = this.days().map((value) => ({
      value,
      text: format ? this.format(value, format) : this.display('date', value),
    }));
    return wheel(items, start, label);
  }

  private format(day: string, format: string, labels = strings.dates({ dates: {} })): string {
    return formatTokens(new Date(`${day}T00:00`), format, labels);
  }

  protected override display(part: Part, value: string): string {
    // An empty value goes to the base class, as it would make an invalid date here.
    return value && this.displayFormat ? this.format(value, this.displayFormat) : super.display(part, value);
  }

  /** How a day is stored, whatever language the patient reads. */
  private get storage(): [format: string, labels: DateLabels] {
    const { storageFormat = 'YYYY-MM-DD', storageLocale = '' } = this.model.attributes;
    // Month and day names come from the storage locale, or from the current language if that has
    // none.
    const labels = strings.bundle('CORE', toPair(storageLocale))?.get('dates');
    return [storageFormat, labels ?? strings.dates({ dates: {} })];
  }

  protected override responseOf([day]: string[]): string {
    return this.format(day, ...this.storage);
  }

  protected override enteredValue(part: Part, response: string): string {
    // A response that does not fit the storage format is read as ISO text by the base class.
    const day = readTokens(response, ...this.storage);
    return day ? convertToDate(day) : super.enteredValue(part, response);
  }
}

registerWidget('DateSpinner', DateSpinner);

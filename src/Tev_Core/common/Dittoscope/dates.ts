import { convertToDate, zeroPad } from '@/core/dates';
import { strings } from '@/core/text';
import { format, isValidDate, parseLocalDate } from '../utilities/DateTimeUtils';

/** The month names of every language, since a script doesn't say in which one it was recorded. */
function monthOf(name: string): number {
  const wanted = name.toLowerCase();
  for (const bundle of strings.models) {
    const { monthsOfYear = [], monthsOfYearShort = [] } = bundle.get('dates') ?? {};
    for (const names of [monthsOfYearShort, monthsOfYear] as string[][]) {
      const month = names.findIndex((known) => known.toLowerCase() === wanted);
      if (month >= 0) return month;
    }
  }
  return -1;
}

/** The offset of the place where it was recorded: half past eight is half past eight wherever it is played. */
const OFFSET = /(?<=T[\d:.]+)[+-]\d\d:\d\d$/;

/**
 * Reads a recorded date: ISO text, as time stamps and the browser's date inputs hold it, or a display text of any
 * language, such as "05-Mai-2026". What a file from elsewhere has in its place may be no text at all.
 */
export function readDate(text: string): Date {
  const date = parseLocalDate(String(text).replace(OFFSET, ''));
  if (isValidDate(date)) return date;
  const [, day, monthName, year] = /^\s*(\d{1,2})[-\s]([^\d\s-]+)[-\s](\d{4})\s*$/.exec(text) ?? [];
  const month = monthName ? monthOf(monthName) : -1;
  return month < 0 ? date : new Date(Number(year), month, Number(day));
}

/** "AM" and "PM" in every language. */
function halfOfDay(meridiem: string): 'am' | 'pm' | undefined {
  const wanted = meridiem.toLowerCase();
  const pairs = [['am', 'pm'], ...strings.models.map((bundle) => bundle.get('dates')?.meridiem ?? [])];
  const isNamed = (half: number): boolean => pairs.some((pair) => pair[half]?.toLowerCase() === wanted);
  if (!wanted) return undefined;
  return isNamed(0) ? 'am' : isNamed(1) ? 'pm' : undefined;
}

/** Reads a recorded time, "19:45" or "7:45 PM", as that time of today. */
export function readTime(text: string): Date {
  const [hourText, rest = ''] = text.split(':');
  const hour = Number(hourText.trim() || Number.NaN);
  const half = halfOfDay(rest.slice(2).trim());
  const date = new Date();
  date.setHours(
    half ? (hour % 12) + (half === 'pm' ? 12 : 0) : hour,
    Number(rest.slice(0, 2) || Number.NaN),
    0,
    0,
  );
  return date;
}

/** How an input takes a date or time: the browser's own inputs want ISO text, others what the language shows. */
export function inputText(input: HTMLElement, date: Date, formatName: 'dateFormat' | 'timeOutput'): string {
  // First, since this refuses a date that is none.
  const shown = format(date, formatName);
  const { type } = input as HTMLInputElement;
  if (type === 'date') return convertToDate(date);
  if (type === 'time') return `${zeroPad(date.getHours(), 2)}:${zeroPad(date.getMinutes(), 2)}`;
  return shown;
}

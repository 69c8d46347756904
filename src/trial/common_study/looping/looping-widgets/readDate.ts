import { QV } from '@/application';
import type { DateLabels } from '@/core/text/types';
import {
  dateOfTimeString,
  isValidTimeString,
  parseLocalDate,
} from '@/Tev_Core/common/utilities/DateTimeUtils';

const ISO = /^\d{4}-\d\d-\d\d(T.*)?$/;

type Names = Pick<DateLabels, 'daysOfWeek' | 'monthsOfYear' | 'monthsOfYearShort' | 'meridiem'>;
type Part = 'year' | 'month' | 'day' | 'hour' | 'minute' | 'afternoon' | 'weekday';

/** What each token of a date format stands for: digits, or one of a language's names. */
const tokens: Record<string, [Part, (keyof Names)?]> = {
  '%A': ['weekday', 'daysOfWeek'],
  '%B': ['month', 'monthsOfYear'],
  '%b': ['month', 'monthsOfYearShort'],
  '%m': ['month'],
  '%d': ['day'],
  '%-d': ['day'],
  '%Y': ['year'],
  '%y': ['year'],
  '%k': ['hour'],
  '%l': ['hour'],
  '%M': ['minute'],
  '%p': ['afternoon', 'meridiem'],
};

const escapePattern = (text: string): string => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Reads a text that was written in a format of the current language; nothing when it wasn't. */
function readPattern(text: string, format: string, names: Names): Date | undefined {
  const found: Array<[Part, (keyof Names)?]> = [];
  const pattern = format.split(/(%-?[A-Za-z])/).map((piece) => {
    const token = tokens[piece];
    if (!token) return escapePattern(piece);
    found.push(token);
    // The longest name first, since one month may begin with another's name.
    const list = token[1] && [...names[token[1]]].sort((a, b) => b.length - a.length);
    return list ? `(${list.map(escapePattern).join('|')})` : '(\\d+)';
  });
  const values = new RegExp(`^${pattern.join('')}$`).exec(text)?.slice(1);
  if (!values) return undefined;
  const parts: Partial<Record<Part, number>> = {};
  found.forEach(([part, list], position) => {
    const value = values[position];
    parts[part] = list ? names[list].indexOf(value) : Number(value) - (part === 'month' ? 1 : 0);
  });
  const { year = 1900, month = 0, day = 1, hour = 0, minute = 0, afternoon } = parts;
  const hours = afternoon === undefined ? hour : (hour % 12) + 12 * afternoon;
  return new Date(year < 100 ? 2000 + year : year, month, day, hours, minute);
}

/** The instant of an entry's date or time: in ISO form, or as the current language shows it. */
export function readDate(text?: string): number {
  if (!text) return Number.NaN;
  if (ISO.test(text)) return parseLocalDate(text).getTime();
  if (isValidTimeString(text)) return dateOfTimeString(text).getTime();
  const names = QV.strings.dates({ dates: {} });
  const { dateFormat, timeOutput, dateTimeFormat } = QV.strings.dates({ dateConfigs: {} });
  for (const format of [dateTimeFormat, `${dateFormat} ${timeOutput}`, dateFormat, timeOutput]) {
    const date = format && readPattern(text, format, names);
    if (date) return date.getTime();
  }
  return Number.NaN;
}

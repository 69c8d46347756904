/*
 * Writes a date by replacing percent tokens, with numbers from its local fields and names from the
 * labels passed in. A token that is unknown, or whose name is missing from its list, stays in the
 * text.
 */
import type { DateLabels } from '../text/types';
import { zeroPad } from './dates';

export type NameLabels = Pick<DateLabels, 'daysOfWeek' | 'monthsOfYear' | 'monthsOfYearShort' | 'meridiem'>;

/**
 * The lists are read by index: days from Sunday, months from January, morning before afternoon.
 * `%l` turns hours 0 and 12 into 12, and 13 into 1.
 */
const tokens: Record<string, (date: Date, labels: NameLabels) => string | number> = {
  '%A': (date, { daysOfWeek }) => daysOfWeek[date.getDay()],
  '%B': (date, { monthsOfYear }) => monthsOfYear[date.getMonth()],
  '%b': (date, { monthsOfYearShort }) => monthsOfYearShort[date.getMonth()],
  '%d': (date) => zeroPad(date.getDate(), 2),
  '%-d': (date) => date.getDate(),
  '%m': (date) => zeroPad(date.getMonth() + 1, 2),
  '%Y': (date) => date.getFullYear(),
  '%y': (date) => zeroPad(date.getFullYear() % 100, 2),
  '%k': (date) => date.getHours(),
  '%l': (date) => date.getHours() % 12 || 12,
  '%M': (date) => zeroPad(date.getMinutes(), 2),
  '%p': (date, { meridiem }) => meridiem[date.getHours() < 12 ? 0 : 1],
};

/** A date in one of a language's formats, with the names of that language. */
export const formatPattern = (date: Date, pattern: string, labels: NameLabels): string =>
  pattern.replace(/%-?[A-Za-z]/g, (token) => String(tokens[token]?.(date, labels) ?? token));

import { QV } from '@/application';
import { convertToUtc as coreConvertToUtc } from '@/core/dates';
import { formatPattern } from '@/core/dates/formatPattern';
import { Logger } from '@/core/log/Logger';
import { Tev } from '../Tev';

const logger = new Logger('Tev.DateTimeUtils');
const DAY = 86_400_000;

/** Upper bounds of hour, minute, second and millisecond. */
const CLOCK_LIMITS = [23, 59, 59, 999];

function refuse(message: string): Error {
  logger.error(message);
  return new Error(message);
}

/** Reads a text; a date without a time is that day's local midnight, not the one of UTC. */
export function parseLocalDate(value: any): Date {
  const day = /^(\d{4})-(\d\d)-(\d\d)$/.exec(value);
  return day ? new Date(`${value}T00:00:00`) : new Date(value);
}

const noonOf = (date: Date): number =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate(), 12).getTime();

/** Calendar days from the second date to the first, whatever the time of day and daylight saving. */
export function dateDiffInDays(date1: Date, date2: Date, useAbsolute = false): number {
  const difference = noonOf(date1) - noonOf(date2);
  return Math.round((useAbsolute ? Math.abs(difference) : difference) / DAY);
}

export const isValidDate = (value: unknown): value is Date =>
  value instanceof Date && !Number.isNaN(value.getTime());

const formatOptions = () => ({
  ...QV.strings.dates({ dates: {} }),
  ...QV.strings.dates({ dateConfigs: {} }),
});

/** A date, or the current one, in a format of the current language, such as "dateFormat". */
export function format(date: Date | string | null | undefined, formatName: string): string {
  const resolved = typeof date === 'string' && date ? new Date(date) : date || new Date();
  if (!isValidDate(resolved)) throw refuse('Provided date or time is not valid.');
  const options = formatOptions();
  return formatPattern(resolved, (options as Record<string, any>)[formatName], options);
}

/** Whether a value is a clock time: "hour:minute", optionally with ":second" and ":millisecond". */
export function isValidTimeString(value: unknown): value is string {
  if (typeof value !== 'string') return false;
  const parts = value.split(':').map(Number);
  return (
    parts.length >= 2 &&
    parts.length <= CLOCK_LIMITS.length &&
    parts.every((part, index) => part >= 0 && part <= CLOCK_LIMITS[index])
  );
}

/** A clock time as a date on 1 January 1900, the day that stands for "no day". */
export function dateOfTimeString(time: string): Date {
  const [hours, minutes, seconds = 0, milliseconds = 0] = time.split(':').map(Number);
  return new Date(1900, 0, 1, hours, minutes, seconds, milliseconds);
}

export function formatTime(time?: Date | string | null): string {
  if (isValidTimeString(time)) return format(dateOfTimeString(time), 'timeOutput');
  if (!time || time instanceof Date) return format(time, 'timeOutput');
  throw refuse('Parameter is neither a valid time string nor date object');
}

export const formatDate = (date?: Date | string | null): string => format(date, 'dateFormat');

export function formatDateTime(date?: Date | null): string {
  const hasOwnFormat = Boolean(QV.strings.dates({ dateConfigs: {} }).dateTimeFormat);
  return hasOwnFormat ? format(date, 'dateTimeFormat') : `${formatDate(date)} ${formatTime(date)}`;
}

export const convertToUtc = (date: Date, usePassedOffset = true): Date =>
  coreConvertToUtc(date, usePassedOffset);

/** Reads a date-time with an offset as the local time that it shows; the milliseconds may be missing. */
export function parseDateTimeIsoNoOffset(text: string): Date {
  return /\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{3})?[+-]\d\d:\d\d/.test(text)
    ? QV.Utilities.dateLocalTZFromISO8601(text)
    : new Date(text);
}

Object.assign(Tev.DateTimeUtils, {
  parseLocalDate,
  dateDiffInDays,
  isValidDate,
  format,
  isValidTimeString,
  formatTime,
  formatDate,
  formatDateTime,
  convertToUtc,
});
QV.Utilities.parseDateTimeIsoNoOffset = parseDateTimeIsoNoOffset;

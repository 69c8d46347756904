import './dateExtensions';

const MINUTE = 60_000;
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

export const zeroPad = (value: number, width: number): string => String(value).padStart(width, '0');

/** The local date and time with its offset; the date constructor reads it back unchanged. */
export const timeStamp = (date: Date): string => date.ISOLocalTZStamp();

/** The local calendar date, as a form's report date is kept. */
export const convertToDate = (date: Date): string =>
  [zeroPad(date.getFullYear(), 4), zeroPad(date.getMonth() + 1, 2), zeroPad(date.getDate(), 2)].join('-');

/**
 * The date whose local clock shows the given date's UTC clock. The offset is that of the date itself, or the
 * current one when the flag is off.
 */
export const convertToUtc = (date: Date, usePassedOffset = true): Date =>
  new Date(date.getTime() + (usePassedOffset ? date : new Date()).getTimezoneOffset() * MINUTE);

/** The back-office portal's date and time: "05 Mar 2020 15:07:09". */
export function buildOrbantaFormat(date: Date): string {
  const day = `${zeroPad(date.getDate(), 2)} ${MONTHS[date.getMonth()]} ${date.getFullYear()}`;
  const time = [date.getHours(), date.getMinutes(), date.getSeconds()].map((part) => zeroPad(part, 2));
  return `${day} ${time.join(':')}`;
}

/** The calendar date and clock time that a text names, taken as local: its offset is ignored. */
export const dateLocalTZFromISO8601 = (text: string): Date =>
  new Date(/\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?/.exec(text)?.[0] ?? text);

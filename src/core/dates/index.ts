import { QV } from '@/application';
import * as dates from './dates';

export * from './dates';

/** The date functions as one record, for code that takes them so. */
export const DateTimeUtil = dates;

/** The study side puts its own parser in place later, and the core calls whichever stands here. */
Object.assign(QV.Utilities, {
  dateLocalTZFromISO8601: dates.dateLocalTZFromISO8601,
  parseDateTimeIsoNoOffset: (text: string) =>
    /T\d\d:\d\d:\d\d\.\d{3}[+-]\d\d:\d\d/.test(text) ? dates.dateLocalTZFromISO8601(text) : new Date(text),
});

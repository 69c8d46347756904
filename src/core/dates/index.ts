/*
 * Passes the date helpers on and, once loaded, puts one on `QV.Utilities`.
 */
import { QV } from '@/application';
import { dateLocalTZFromISO8601 } from './dates';

export * from './dates';

QV.Utilities.dateLocalTZFromISO8601 = dateLocalTZFromISO8601;

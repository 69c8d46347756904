/*
 * Checks that a moment or a day survives being written and read back, as a stamp with its offset
 * and as a date in a token format. The stamp tests run once per zone, under a process time zone
 * that is set before each of them.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { formatTokens, readTokens } from './formatTokens';
import { buildOrbantaFormat, convertToDate, convertToUtc, dateLocalTZFromISO8601, timeStamp } from './index';

const zone = process.env.TZ;

// Half-hour offsets on either side of UTC reveal a lost sign or lost minutes: -02:30 is -150
// minutes, so -9,000,000 ms.
describe.each([
  ['America/St_Johns', '-02:30', -9_000_000],
  ['Asia/Kolkata', '+05:30', 19_800_000],
])('in %s', (name, offset, milliseconds) => {
  // A fixed instant, so it can be made before the zone is set: 21:00 that day in St John's, 05:00
  // the next day in Kolkata.
  const evening = new Date('2024-07-05T23:30:15.042Z');
  beforeEach(() => {
    process.env.TZ = name;
  });
  afterEach(() => {
    process.env.TZ = zone;
  });

  it('stamps the local time so that the same instant is read back', () => {
    expect(timeStamp(evening)).toContain(offset);
    expect(new Date(timeStamp(evening)).getTime()).toBe(evening.getTime());
    expect(evening.getOffset()).toBe(milliseconds);
  });

  // Local dates are built inside the test, since their constructor reads the zone in force.
  it('takes date and time as the local calendar shows them', () => {
    const local = new Date(2024, 2, 5, 23, 7, 9);
    expect(convertToDate(local)).toBe('2024-03-05');
    expect(buildOrbantaFormat(local)).toBe('05 Mar 2024 23:07:09');
    expect(dateLocalTZFromISO8601('2024-03-05T23:07:09.000+11:00')).toEqual(local);
    expect(convertToUtc(evening)).toEqual(new Date(2024, 6, 5, 23, 30, 15, 42));
  });
});

describe('a day written in a format', () => {
  const name = (style: 'long' | 'short', month: number) =>
    new Date(2024, month).toLocaleDateString('en', { month: style });
  const labels = {
    daysOfWeek: ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'],
    monthsOfYear: Array.from({ length: 12 }, (_, month) => name('long', month)),
    monthsOfYearShort: Array.from({ length: 12 }, (_, month) => name('short', month)),
    meridiem: [],
  };

  it.each(['YYYY-MM-DD', 'DD/MM/YY', 'YYYYMMDD', 'D[. ]MMMM[ ]YYYY', 'dddd[, ]MMM[ ]D[ (]YYYY[)]'])(
    'is read back from %s',
    (format) => {
      // The 31st rolls over in shorter months, whose text then differs, so only May matches.
      for (const day of [new Date(2024, 1, 29), new Date(2031, 11, 5), new Date(2026, 4, 31)]) {
        expect(readTokens(formatTokens(day, format, labels), format, labels)).toEqual(day);
      }
      expect(readTokens('30 Feb 2024', format, labels)).toBeUndefined();
    },
  );
});

import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { strings } from '@/core/text';
import {
  convertToUtc,
  dateDiffInDays,
  format,
  formatDate,
  formatDateTime,
  formatTime,
  isValidDate,
  isValidTimeString,
  parseLocalDate,
} from './DateTimeUtils';

/** A place with daylight saving, west of UTC. */
vi.hoisted(() => vi.stubEnv('TZ', 'America/New_York'));

const pair = { language: 'en', locale: 'US' };
const labels = {
  daysOfWeek: ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'],
  monthsOfYear: ['January', 'February', 'March'],
  monthsOfYearShort: ['Jan', 'Feb', 'Mar'],
  meridiem: ['AM', 'PM'],
};
const afternoon = new Date(2020, 2, 5, 15, 7);

const setFormats = (dateConfigs: object) =>
  strings.addLanguageResources({ ...pair, namespace: 'STUDY', dateConfigs });

beforeEach(() => {
  strings.reset();
  QV.Preferred = pair;
  QV.StudyDesign = { defaultLanguage: 'en', defaultLocale: 'US' } as any;
  strings.addLanguageResources({ ...pair, namespace: 'CORE', dates: labels });
  setFormats({ dateFormat: '%d-%b-%Y', timeOutput: '%k:%M' });
});
afterEach(() => {
  vi.useRealTimers();
});

it('reads a bare date as local midnight', () => {
  expect(parseLocalDate('2018-01-01')).toEqual(new Date(2018, 0, 1));
  expect(parseLocalDate('2018-01-01T00:00:00Z').getTime()).toBe(Date.UTC(2018, 0, 1));
});

it.each([
  ['ten minutes across midnight', new Date(2020, 0, 2, 0, 5), new Date(2020, 0, 1, 23, 55), 1],
  ['the earlier day first', new Date(2020, 0, 1), new Date(2020, 0, 2), -1],
  ['the same day', new Date(2020, 0, 1, 23), new Date(2020, 0, 1, 1), 0],
  ['the start of daylight saving', new Date(2020, 2, 9, 6), new Date(2020, 2, 8, 0), 1],
  ['the end of daylight saving', new Date(2020, 10, 2, 6), new Date(2020, 10, 1, 0), 1],
])('counts calendar days: %s', (_case, first, second, days) => {
  expect(dateDiffInDays(first, second)).toBe(days);
  expect(dateDiffInDays(first, second, true)).toBe(Math.abs(days));
});

it('tells clock times from other values', () => {
  for (const time of ['12:24:36:123', '01:01:1:1', '12:12', '3:16:50', '23:59:59:03', '12:']) {
    expect(isValidTimeString(time), time).toBe(true);
  }
  for (const value of [
    '24:00',
    '12:60',
    '12:00:60',
    '1:1:1:1000',
    '12',
    '1:2:3:4:5',
    'a:b',
    '-1:00',
    12,
    null,
  ]) {
    expect(isValidTimeString(value), String(value)).toBe(false);
  }
});

it('tells valid dates from other values', () => {
  expect([new Date(), new Date('x'), 5, '2020-01-01'].map(isValidDate)).toEqual([true, false, false, false]);
});

describe('formatting', () => {
  it('follows the formats and names of the current language', () => {
    expect([formatDate(afternoon), formatTime(afternoon), formatDateTime(afternoon)]).toEqual([
      '05-Mar-2020',
      '15:07',
      '05-Mar-2020 15:07',
    ]);
    setFormats({ dateFormat: '%A, %B %-d, %y', timeOutput: '%l:%M %p', dateTimeFormat: '%m/%d %l %p' });
    expect(formatDate(afternoon)).toBe('Thursday, March 5, 20');
    expect([formatTime(afternoon), formatTime('0:30'), formatTime('12:00')]).toEqual([
      '3:07 PM',
      '12:30 AM',
      '12:00 PM',
    ]);
    expect(formatDateTime(afternoon)).toBe('03/05 3 PM');
  });

  it('takes nothing as now', () => {
    vi.useFakeTimers({ now: afternoon });
    expect([formatTime(''), formatDate(), formatDateTime()]).toEqual([
      '15:07',
      '05-Mar-2020',
      '05-Mar-2020 15:07',
    ]);
  });

  it('refuses what is no date or time', () => {
    for (const date of ['never', 5]) {
      expect(() => format(date as string, 'dateFormat')).toThrow('Provided date or time is not valid.');
    }
    for (const time of ['25:00', 5]) {
      expect(() => formatTime(time as string)).toThrow(
        'Parameter is neither a valid time string nor date object',
      );
    }
  });
});

it('replaces the core’s parser by one that does without milliseconds', () => {
  const parse = QV.Utilities.parseDateTimeIsoNoOffset;
  expect(parse('2012-10-06T04:13:00+01:00')).toEqual(new Date(2012, 9, 6, 4, 13));
  expect(parse('2012-10-06T04:13:00.123+02:00')).toEqual(new Date(2012, 9, 6, 4, 13, 0, 123));
  expect(parse('2012-10-06T04:13:00Z').getTime()).toBe(Date.UTC(2012, 9, 6, 4, 13));
});

it('converts to UTC by the date’s own offset unless told otherwise', () => {
  vi.useFakeTimers({ now: new Date(2020, 6, 1) });
  const winter = new Date(2020, 0, 1, 12);
  expect(convertToUtc(winter).getHours()).toBe(17);
  expect(convertToUtc(winter, false).getHours()).toBe(16);
});

/*
 * Checks the limits at which diary answers count as worsening, the temperature range by country
 * and the choice among repeated responses. Answers go into a questionnaire placed in the global
 * QV, where the tested functions look for them.
 */
import { beforeEach, expect, it } from 'vitest';
import { QV } from '@/application';
import { openQuestionnaire } from '@/core/widgets/testing';
import { checkWorseningConditions, getResponseValue, getTemperatureMax, getTemperatureMin } from './ZelTools';

function answer(responses: Array<[IT: string, response: string]>): void {
  const diary = openQuestionnaire();
  diary.answers.add(responses.map(([IT, response]) => ({ IT, response })));
  diary.queryAnswersByIT = (IT: string) => diary.answers.where({ IT });
  QV.Data.Questionnaire = diary;
}

// The cases overwrite this shared setting, so it goes back to a Celsius country before each test.
beforeEach(() => {
  QV.Preferred = { language: 'de', locale: 'DE' };
});

/**
 * Without tenths no answer is added for them, and 38 is then read as 38.0.
 */
const degrees = (whole: string, tenths?: string): Array<[string, string]> => [
  ['TEMPRT1N_left', whole],
  ...(tenths === undefined ? [] : [['TEMPRT1N_right', tenths] as [string, string]]),
];

// Pairs of cases sit on both sides of a limit: 37.9 and 38 degrees, 99.9 and 100 in the US, oxygen
// at 95 and 94. One symptom at 3 isn't enough, but two at 2 are.
it.each<[boolean, string, Array<[string, string]>]>([
  [false, 'DE', []],
  [
    false,
    'DE',
    [
      ['STNOSE1L', '3'],
      ['COUGHS1L', '1'],
      ['SMELNG1L', '0'],
    ],
  ],
  [
    true,
    'DE',
    [
      ['STNOSE1L', '2'],
      ['DIARHA1L', '2'],
    ],
  ],
  [true, 'DE', [['SMELNG1L', '1']]],
  [true, 'DE', [['TASTNG1L', '2']]],
  [false, 'DE', degrees('37', '9')],
  [true, 'DE', degrees('38')],
  [false, 'DE', [['TEMPRT1N_right', '9']]],
  [false, 'DE', degrees('', '9')],
  [false, 'US', degrees('99', '9')],
  [true, 'US', degrees('100')],
  [true, 'DE', [['OXYGEN1N', '94']]],
  [false, 'DE', [['OXYGEN1N', '95']]],
])('worse: %s in %s with %j', (expected, locale, responses) => {
  QV.Preferred.locale = locale;
  answer(responses);
  expect(checkWorseningConditions()).toBe(expected);
});

it('measures in the degrees of the country', async () => {
  const range = () => Promise.all([getTemperatureMin(), getTemperatureMax()]);
  expect(await range()).toEqual([32, 46]);
  QV.Preferred = { language: 'es', locale: 'US' };
  expect(await range()).toEqual([90, 115]);
});

it('takes the latest response', () => {
  answer([
    ['OXYGEN1N', '90'],
    ['OXYGEN1N', '97'],
  ]);
  expect([getResponseValue('OXYGEN1N'), getResponseValue('OTHRSM1L')]).toEqual(['97', undefined]);
});

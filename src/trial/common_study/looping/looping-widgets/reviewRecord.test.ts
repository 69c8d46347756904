/*
 * Tests the three helpers behind the review screen without drawing it: the check of its
 * configuration, the reading of dates and the comparison of sort records. The first test alters
 * one valid record in one place per case, the second sets up German-style formats and names, and
 * the third sorts small records made from plain numbers.
 */
import { expect, it } from 'vitest';
import { QV } from '@/application';
import { strings } from '@/core/text';
import { readDate } from './readDate';
import { checkReviewRecord } from './reviewRecord';
import { compareBy, type SortKey } from './sorting';

const button = { id: 'Add', text: 'ADD', makeAlwaysVisible: true, clickEventHandler: 'addButtonFunc' };
const field = {
  questionID: 'A',
  questionIT: 'A',
  localOnly: true,
  consideredForReviewScreen: true,
  text: 'TITLE',
  dataType: 'value',
};
const sortKey = { questionID: 'A', dataType: 'date', order: 'desc' };
const record = {
  uniqueLoopIG: 'LOOP',
  engineClass: 'LoopingStorageEngine',
  numMaxLoops: 5,
  addNextScreen: 'ADD',
  editNextScreen: 'ADD',
  fields: [field],
  buttons: [button],
  sortObjArr: [sortKey],
};

// Each case replaces one top-level property of the valid record and names the message expected.
it.each([
  [
    { numMaxLoops: 0 },
    'Missing property "numMaxLoops" in EngineBasedReviewScreen. It is critial that this attribute be entered correctly.',
  ],
  [
    { buttons: [] },
    'Property "buttons" in EngineBasedReviewScreen is an empty array. It is critial that this array be populated.',
  ],
  [
    { buttons: [button, { ...button, clickEventHandler: '' }] },
    'The button index 1 is missing property "clickEventHandler". It is critial that this property be present.',
  ],
  [
    { fields: [{ ...field, text: undefined }] },
    'The field index 0 is missing property "text". It is critial that "text" be present for field that have property "consideredForReviewScreen" set to true.',
  ],
  [
    { sortObjArr: [{ ...sortKey, order: 'up' }] },
    `The sortObjArr index 0 incorrectly defines property "sortObj.order". Acceptable values are 'asc', or 'desc'.`,
  ],
])('refuses a review screen with %j', (fault, message) => {
  // Shows that the record passes unaltered, so the error that follows comes from the replaced
  // property.
  expect(() => checkReviewRecord(record as any)).not.toThrow();
  expect(() => checkReviewRecord({ ...record, ...fault } as any)).toThrow(message);
});

it('reads dates in ISO form and as the language shows them', () => {
  QV.Preferred = { language: 'de', locale: 'DE' };
  const [monthsOfYear, meridiem] = [
    ['Januar', 'Mai', 'Mai II'],
    ['vorm.', 'nachm.'],
  ];
  const pair = { language: 'de', locale: 'DE' };
  strings.addLanguageResources({ namespace: 'CORE', ...pair, dates: { monthsOfYear, meridiem } });
  const dateConfigs = { dateFormat: '%-d. %B %Y', timeOutput: '%l:%M %p' };
  strings.addLanguageResources({ namespace: 'STUDY', ...pair, dateConfigs });
  const read = (text: string) => new Date(readDate(text)).toString();
  // Twelve in the morning is midnight: 12 % 12 + 12 * 0 gives hour 0.
  expect(read('3. Mai II 2026 12:05 vorm.')).toBe(new Date(2026, 2, 3, 0, 5).toString());
  expect(read('3. Januar 2026')).toBe(new Date(2026, 0, 3).toString());
  expect(read('2026-01-03T04:05:00')).toBe(new Date(2026, 0, 3, 4, 5).toString());
  // Text that fits neither ISO form, a time nor a format gives NaN instead of an error.
  expect(readDate('soon')).toBeNaN();
});

it('lets the next key decide where one says nothing', () => {
  const keys: SortKey[] = [
    { questionID: 'date', dataType: 'date', order: 'desc' },
    { questionID: 'count', dataType: 'number', order: 'asc' },
  ];
  // Each row holds an id, a date and a count; the ids run from 1, so `order` finds a record at id
  // - 1.
  const records = [
    [1, 5, 2],
    [2, 7, 9],
    [3, Number.NaN, 1],
    [4, 5, 2],
    [5, 5, 1],
  ].map(([id, date, count]) => ({ id: String(id), values: { date, count } }));
  const order = (ids: number[]) =>
    ids
      .map((id) => records[id - 1])
      .sort(compareBy(keys))
      .map(({ id }) => Number(id));
  // Date 7 comes first as the latest. Among the dates of 5, count 1 precedes count 2, and 1 and 4
  // tie, so they keep their order.
  expect(order([1, 4, 5, 2])).toEqual([2, 5, 1, 4]);
  // NaN is neither greater nor less than 5, so the counts decide, and 1 comes before 2.
  expect(order([1, 3])).toEqual([3, 1]);
});

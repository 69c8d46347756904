/*
 * Checks the list operations of a record set on three small records, chiefly what happens at the
 * edges: too large a count, an empty set, a missing field.
 */
import { expect, it } from 'vitest';
import { RecordSet } from './RecordSet';

const a = { id: 1, day: 'mon', pain: 3 };
const b = { id: 2, day: 'sun', pain: 10 };
/**
 * Has no pain on purpose, for the cases of a missing value.
 */
const c = { id: 3, day: 'fri' };
/**
 * Makes a new array each time, since top and bottom change the one they work on.
 */
const set = () => new RecordSet<any>([a, b, c]);

it.each([
  ['top', 2, [c, b], [a]],
  ['top', 5, [c, b, a], []],
  ['top', 0, [], [a, b, c]],
  ['bottom', 2, [a, b], [c]],
  ['bottom', 3, [a, b, c], []],
] as const)('%s(%i) takes records off the set', (operation, count, taken, left) => {
  const records = set();
  expect(records[operation](count)).toEqual(taken);
  expect(records.records).toEqual(left);
});

it('finds the extremes, of texts too, passing over records without the field', () => {
  expect([set().minValue('pain'), set().maxValue('pain')]).toEqual([3, 10]);
  expect([set().minValue('day'), set().max('day')]).toEqual(['fri', b]);
  expect([new RecordSet().minValue('pain'), new RecordSet().maxValue('pain')]).toEqual([Infinity, -Infinity]);
});

it('has no average where a value is missing', () => {
  // (3 + 10) / 2 is 6.5.
  expect(new RecordSet([a, b]).avg('pain')).toBe(6.5);
  expect(set().avg('pain')).toBeNaN();
  expect(new RecordSet().avg('pain')).toBeNaN();
});

it('sorts downwards for "DESC" only, and leaves the set as it is', () => {
  const records = set();
  // Sorting puts the record without pain last, so turning the order round puts it first.
  expect(records.orderBy('pain', 'DESC').records).toEqual([c, b, a]);
  expect(records.orderBy('day', 'desc').records).toEqual([c, a, b]);
  expect(records.records).toEqual([a, b, c]);
});

it('matches by exact value', () => {
  expect(set().where({ pain: 10 })).toEqual([b]);
  expect(set().where({ pain: '10' })).toEqual([]);
  // A field must exist to match, even where undefined is asked for.
  expect(set().where({ missing: undefined })).toEqual([]);
  expect(set().where()).toEqual([a, b, c]);
  expect(set().reject({ day: 'fri' })).toEqual([a, b]);
  expect(set().all('pain')).toBe(false);
});

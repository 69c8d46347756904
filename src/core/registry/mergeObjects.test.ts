/*
 * Checks which parts of configuration fragments a merge joins, replaces, copies or passes on as
 * the very same object. Each case merges small literals, comparing content with `toEqual` and
 * identity with `toBe`.
 */
import { describe, expect, it } from 'vitest';
import { ArrayRef, mergeObjects, ObjectRef } from './mergeObjects';

describe('mergeObjects', () => {
  it('merges records, joins lists and lets later plain values win', () => {
    const pattern = /^a$/;
    const early = { a: { x: 1, list: ['b', 'b'] }, plain: 'old', gone: { deep: 1 } };
    const late = { a: { y: 2, list: ['c'] }, plain: pattern, gone: null };
    const result = mergeObjects(early, {}, late);
    // Joining keeps the duplicate 'b', and null counts as a plain value, so it replaces the whole
    // record under `gone`.
    expect(result).toEqual({ a: { x: 1, y: 2, list: ['b', 'b', 'c'] }, plain: pattern, gone: null });
    expect(result.plain).toBe(pattern);
  });

  it('leaves its sources unchanged and shares no joined list or record with them', () => {
    const source = { list: [1], record: { list: [2] } };
    const result = mergeObjects(source, { list: [3] });
    result.record.list.push(9);
    result.list.push(9);
    expect(source).toEqual({ list: [1], record: { list: [2] } });
  });

  it('takes wrapped values whole, through nested merges, as the very same value', () => {
    const roles = ArrayRef([{ id: 'site' }]);
    const phases = ObjectRef({ TREATMENT: 300 });
    const defaults = { roles: ArrayRef([{ id: 'other' }]), studyPhase: ObjectRef({ FOLLOWUP: 40 }) };
    const study = mergeObjects({ roles, studyPhase: phases });
    // Each inner merge would copy an unmarked list or record, so identity after two rounds shows
    // that the mark outlives a merge.
    const result = mergeObjects(mergeObjects(defaults), mergeObjects(study));
    expect(result.roles).toBe(roles);
    expect(result.studyPhase).toBe(phases);
    expect(JSON.stringify(result)).toBe('{"roles":[{"id":"site"}],"studyPhase":{"TREATMENT":300}}');
  });

  it('keeps a key like "__proto__" as data', () => {
    // `JSON.parse` creates `__proto__` as an own key, whereas an object literal would set the
    // prototype.
    const result = mergeObjects(JSON.parse('{"__proto__":{"polluted":true}}'));
    expect(({} as any).polluted).toBeUndefined();
    expect(Object.hasOwn(result, '__proto__')).toBe(true);
  });
});

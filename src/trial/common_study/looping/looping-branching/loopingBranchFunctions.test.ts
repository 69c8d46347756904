/*
 * Runs both looping comparisons against a real storage engine and a stubbed questionnaire view.
 * Each test starts with a new engine under the same name, holding one instance in which B is
 * "kept". What B holds afterwards tells whether the branch cleared the skipped questions.
 */
import { beforeEach, expect, it } from 'vitest';
import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
import type { LoopingStorageEngine } from '@/Tev_Core/common/engines/LoopingStorageEngine';
import '@/Tev_Core/common/engines';
import { compareLooping, equalLooping } from './loopingBranchFunctions';

/**
 * X isn't a field of the engine. It comes before B, so B is cleared only if an unknown question
 * doesn't stop the loop.
 */
const loop = { loopingIG: 'LOOP', loopingEngineName: 'LoopingStorageEngine', skippedQuestionIDs: ['X', 'B'] };
let engine: LoopingStorageEngine;

/** The first answer of the question says `first`, that of the current repeat says `current`. */
const view = (first?: string, current?: string): any => ({
  getCurrentIGR: () => 2,
  queryAnswersByID: () => (first === undefined ? [] : [{ get: () => first }]),
  queryAnswersByQuestionIDAndIGR: (_id: string, repeat: number) =>
    repeat === 2 ? [{ get: () => current }] : [],
});

beforeEach(() => {
  BaseTevEngine.deleteInstance('LOOP');
  engine = BaseTevEngine.getInstance<LoopingStorageEngine>('LoopingStorageEngine', 'LOOP')!;
  engine.setFields([{ questionID: 'B', questionIT: 'B', localOnly: false, dataType: 'value' }]);
  engine.addNewStorageObject();
  engine.updateValue('B', 'kept', 0);
});

// "abc" fails against "3" although it is the greater text. A missing answer equals a missing
// value, and without an operator nothing holds. In the last case IG makes the answer of repeat 2
// count, "1", and not the first one, "0".
it.each([
  [{ operand: '>=', value: '3' }, view('5'), true],
  [{ operand: '>=', value: '3' }, view('abc'), false],
  [{ op: '>=', value: '3' }, view(), false],
  [{ operand: '<=', value: '0' }, view(''), true],
  [{ operand: '=' }, view(), true],
  [{ value: '1' }, view('1'), false],
  [{ operand: '=', value: '1', IG: 'G' }, view('0', '1'), true],
])('compares %j, and clears the skipped questions only when that holds', async (params, open, holds) => {
  const branch = { branchTo: 'Z', branchParams: { ...loop, questionId: 'A', ...params } };
  expect(await compareLooping(branch, open)).toBe(holds);
  // A cleared value reads as null, though the branch writes undefined.
  expect(engine.getValue('B', 0)).toBe(holds ? null : 'kept');
});

it('tells texts apart that are equal as numbers, and rejects without an engine', async () => {
  const branch = { branchTo: 'Z', branchParams: { ...loop, questionId: 'A', value: '1' } };
  expect(await equalLooping(branch, view('01'))).toBe(false);
  await expect(compareLooping({ branchTo: 'Z', branchParams: { value: '1' } }, view('1'))).rejects.toThrow();
});

/*
 * Runs the rule through the real APPLICATION:Loaded trigger against different model registries and
 * checks what it logs and whether it raises the notice. Logger.print and QV.Actions.notify are
 * replaced, while QV.Model and Tev.EncryptModelStrings are the shared state that each case sets
 * before it triggers.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import '@/coreSettings';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { ModelStorageBase } from '@/core/storage/ModelStorageBase';
import { Tev_BaseModel } from '../classes/Tev_BaseModel';
import '../models';
import { Tev } from '../Tev';
import policy from './checkHistoricalDataEncryption';

class Careful extends Tev_BaseModel {
  static override schema = { weight: { type: Number, encrypt: true } };
}
class Careless extends Tev_BaseModel {
  static override schema = { weight: { type: Number } };
}
/**
 * Derives from the storage base directly, so its presence alone turns FATAL into WARN.
 */
class Old extends ModelStorageBase {}

const print = vi.spyOn(Logger.prototype, 'print').mockImplementation(() => {});
/**
 * Each case spreads this copy, so models added by one case don't reach the next.
 */
const ofCore = { ...QV.Model };

beforeEach(() => {
  print.mockClear();
  Ruvex.rules.add(policy.rules[0]);
  // The notice stays open.
  QV.Actions.notify = vi.fn(() => new Promise(() => {}));
});
afterEach(() => {
  Tev.EncryptModelStrings = true;
});

const field = 'The encrypt parameter for attribute weight in model Careless is not set to true';
const flag = 'Tev.EncryptModelStrings is not set to true';

// The string 'true' in the last row must count as switched off, because the rule compares with
// true strictly.
it.each([
  ['nothing to complain of', true, { Careful }, undefined, []],
  ['a field in the clear', true, { Careful, Careless }, 'FATAL', [field]],
  ['the same in a study that began without the policy', true, { Careless, Old }, 'WARN', [field]],
  ['the policy switched off', false, {}, 'FATAL', [flag]],
  ['the policy switched off for an old study', 'true', { Old }, 'WARN', [flag]],
])('%s', async (_case, encrypt, models, level, violations) => {
  QV.Model = { ...ofCore, ...models };
  Tev.EncryptModelStrings = encrypt;
  await Ruvex.trigger('APPLICATION:Loaded');
  expect(print.mock.calls).toEqual(violations.map((violation) => [level, violation]));
  expect(QV.Actions.notify).toHaveBeenCalledTimes(level === 'FATAL' ? 1 : 0);
});

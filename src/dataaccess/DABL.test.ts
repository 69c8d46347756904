/*
 * Checks how DABL picks a plug-in for a store and fills in its options, using fake plug-ins that
 * are registered in each test.
 */
import { beforeEach, expect, it } from 'vitest';
import { DABL } from './DABL';
import type { StoreOptions } from './types';

/**
 * The fake store is an empty object, so whatever a test finds on it was put there by DABL.
 */
const register = (name: string, isSupported = true) =>
  DABL.plugin(
    name,
    () => ({}) as any,
    () => isSupported,
  );

beforeEach(() => {
  // The registry is shared by the tests, so it is emptied in place.
  for (const name of Object.keys(DABL.plugins)) delete DABL.plugins[name];
});

it('cannot make a store without a plug-in that works here', () => {
  expect(() => DABL({ prefer: 'A' })).toThrow('DABL: No plugins found.');
  register('A', false);
  expect(() => DABL({ prefer: 'A' })).toThrow('DABL: No supported plugins found.');
});

it.each<[StoreOptions['prefer'], string]>([
  [undefined, 'First'],
  ['', 'First'],
  ['Second', 'Second'],
  ['Broken', 'First'],
  [['Unknown', 'Broken', 'Second'], 'Second'],
  [['Unknown'], 'First'],
])('preferring %j makes a store of %s', (prefer, plugin) => {
  // Registered before the others, so that falling back to "First" shows an unsupported plug-in
  // being passed over.
  register('Broken', false);
  register('First');
  register('Second');
  expect(DABL({ prefer }).plugin).toBe(plugin);
});

it('names a nameless store in the given options, and copies only the options that are there', () => {
  register('A');
  const options: StoreOptions = { version: 3 };
  expect(DABL(options)).toEqual({ name: 'DEFAULT', plugin: 'A', version: 3 });
  // The default name is written into the caller's own object too.
  expect(options.name).toBe('DEFAULT');
});

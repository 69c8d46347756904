/*
 * Checks how late-binding configurations are chosen for an environment, in which order they are
 * applied and what happens when one fails. Most cases go through a helper that lets each
 * configuration note its name when it executes, so the list of names shows both choice and order.
 * Logged errors are captured and compared with the manager's own message constants.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import '@/coreSettings';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import '@/core/text';
import { type LateBindingConfig, TevLateBindingManager as Manager } from './TevLateBindingManager';

/**
 * Silences the log for the whole run and keeps the calls for logged() to read.
 */
const errors = vi.spyOn(Logger.prototype, 'error').mockImplementation(() => {});
const logged = () => errors.mock.calls.map(([message]) => message);

/** Applies configurations that note their names, and gives the names in order. */
async function applied(environment: object, configs: Array<Partial<LateBindingConfig> & { name: string }>) {
  const names: string[] = [];
  await Manager.processLateBindingConfigs(
    environment,
    configs.map(({ name, ...config }) => ({
      // Placed before the spread, so a test that brings its own execute replaces this one and its
      // name isn't noted.
      execute: () => names.push(name),
      ...config,
    })) as LateBindingConfig[],
  );
  return names;
}

// Clears the recorded calls but leaves the log silenced.
beforeEach(() => errors.mockClear());

describe('TevLateBindingManager', () => {
  // The backend is recognised in the url with regard to case, so 'TESSIVO' falls back to the
  // trainer, as does an environment without a url. The expected names run in the reverse order of
  // the list below.
  it.each([
    [{ url: 'https://dev.tessivo.example' }, ['tessivo', 'any']],
    [{ url: 'https://dev.TESSIVO.example' }, ['trainer', 'any']],
    [{}, ['trainer', 'any']],
    [{ id: 'dev', backend: 'tessivo' }, ['dev', 'tessivo', 'any']],
  ])('applies to %j what matches it', async (environment, expected) => {
    // The last two never apply: one names a backend that isn't accepted, the other has no env.
    // Both are logged in every row.
    const names = await applied(environment, [
      { name: 'any', env: {} },
      { name: 'trainer', env: { backend: 'trainerMode' } },
      { name: 'tessivo', env: { backend: 'tessivo' } },
      { name: 'dev', env: { backend: 'tessivo', id: 'dev' } },
      { name: 'unknown', env: { backend: 'other' as any, id: 'dev' } },
      { name: 'nowhere' },
    ]);
    expect(names).toEqual(expected);
    expect(logged()).toEqual([Manager.ERR_BACKEND_TARGET_RESTRICTED, Manager.ERR_ENV_CONFIG_REQUIRED]);
  });

  it('keeps the rule that is applied last, and loads all before it executes any', async () => {
    // The rules share an id, so the one loaded later replaces the earlier, and its salience tells
    // which is in place.
    const rule = (salience: number) => ({ id: 'shared', trigger: 'T', salience });
    const seen: unknown[] = [];
    const env = {};
    await Manager.processLateBindingConfigs({}, [
      { env, salience: '45' as any, rules: [rule(45)] },
      {
        env,
        salience: 50,
        rules: [rule(50)],
        // The configuration with 50 comes first, yet it finds the rule with 45. Had it executed
        // before the next one was loaded, it would see 50.
        execute: () => seen.push(Ruvex.rules.find('shared')?.salience),
      },
    ]);
    expect(seen).toEqual([45]);
  });

  it('goes on after a rejected step, and ends with one that throws', async () => {
    const env = {};
    // Higher salience goes first, so the order is 'rejects', 'second', 'throws', and 'never' isn't
    // reached.
    const names = await applied({}, [
      { name: 'never', env, salience: 1 },
      {
        name: 'throws',
        env,
        salience: 2,
        // Throws directly, unlike 'rejects', which returns a rejected promise and lets the run go
        // on.
        execute() {
          throw new Error('broken');
        },
      },
      { name: 'second', env, salience: 3, rules: {} as any },
      { name: 'rejects', env, salience: 4, execute: () => Promise.reject('away') },
    ]);
    expect(names).toEqual(['second']);
    // The rules error comes first because loading precedes execution. It doesn't keep 'second'
    // from executing.
    expect(logged()).toEqual([
      Manager.ERR_RULES_ARRAY,
      Manager.ERR_LATEBIND_EXECUTION_EXCEPTION,
      Manager.ERR_UNEXPECTED,
    ]);
  });

  it('rejects without an environment', async () => {
    // The rejection carries no reason, so a caller can't read a message from it.
    await expect(Manager.processLateBindingConfigs(undefined)).rejects.toBeUndefined();
  });
});

/*
 * Drives the rules engine from a fired trigger through conditions to steps, mostly by letting
 * steps write to a log whose order is then compared. The rules go into the one shared `Ruvex`, so
 * the local `add` remembers their ids and a hook removes them after each test. Expressions
 * registered by a test stay, as the hook clears rules only.
 */
import { afterEach, describe, expect, it } from 'vitest';
import { fireTrigger } from './fireTrigger';
import { RuleFailure, Ruvex } from './Ruvex';
import type { Condition, Rule } from './types';

const added: string[] = [];
const add = (...rules: Rule[]) => {
  for (const rule of rules) {
    added.push(rule.id);
    Ruvex.rules.add(rule);
  }
};
afterEach(() => {
  // `splice(0)` hands over the ids and empties the list in one go, so the next test starts with
  // none.
  for (const id of added.splice(0)) Ruvex.rules.remove(id);
});

const note = (log: string[], text: string) => ({ action: () => void log.push(text) });

describe('Ruvex', () => {
  it('runs matching rules by salience, then in order of adding, each after the one before', async () => {
    const log: string[] = [];
    const late = async () => {
      await new Promise((resolve) => setTimeout(resolve, 5));
      log.push('first');
    };
    // Saliences sort as 50, 1, 1, 0: `plain` has none, counts as 1 and ties with `equal`, which
    // was added after it. A rule's name matches the whole trigger or a part that ends at a slash,
    // so 'A:B/x' answers 'A:B/x/y' but 'A:B/xy' does not.
    add(
      { id: 'plain', trigger: 'A:B', resolve: [note(log, 'plain')] },
      { id: 'low', trigger: 'A:B/x', salience: 0, resolve: [note(log, 'low')] },
      { id: 'high', trigger: ['Z:Z', 'A:B/x/y'], salience: 50, resolve: [{ action: late }] },
      { id: 'equal', trigger: 'A:B', salience: 1, resolve: [note(log, 'equal')] },
      { id: 'other', trigger: 'A:B/xy', resolve: [note(log, 'never')] },
    );
    await Ruvex.trigger('A:B/x/y');
    expect(log).toEqual(['first', 'plain', 'equal', 'low']);
  });

  // An empty list holds because no item in it fails. From a promise only false or a rejection
  // means no, so undefined holds.
  it.each<[string, Condition, boolean]>([
    ['nothing but an empty list', [], true],
    ['a negated name', '!no', true],
    ['AND stops at the first false', ['no', 'throws'], false],
    ['OR stops at the first true', ['OR', 'yes', 'throws'], true],
    ['a nested list', ['AND', 'yes', ['OR', 'no', '!no']], true],
    ['an expression with its own input', { expression: (input) => input === 7, input: 7 }, true],
    ['a promise without a value', () => Promise.resolve(), true],
    ['a rejected promise', () => Promise.reject(new Error('away')), false],
    ['resume decides, not the return value', (_input, resume) => void setTimeout(resume, 1, true), true],
  ])('evaluates %s', async (_name, evaluate, expected) => {
    Ruvex.expression('yes', () => true);
    Ruvex.expression('no', () => Promise.resolve(false));
    Ruvex.expression('throws', () => {
      throw new Error('must not be asked');
    });
    const log: string[] = [];
    add({ id: 'rule', trigger: 'T', evaluate, resolve: [note(log, 'yes')], reject: [note(log, 'no')] });
    await Ruvex.trigger('T');
    // Asking `throws` would fail the rule before either branch ran and leave the log empty.
    expect(log).toEqual([expected ? 'yes' : 'no']);
  });

  it('hands one input record to the condition and the steps, and data in either way', async () => {
    const seen: unknown[] = [];
    const keep = (data: unknown) => void seen.push(data);
    add({
      id: 'rule',
      trigger: 'T',
      evaluate: (input) => {
        input.found = 3;
        return true;
      },
      resolve: [
        { action: keep },
        { action: keep, data: (input: any, done: any) => setTimeout(done, 1, input.found + 1) },
        { action: keep, data: undefined },
      ],
    });
    await Ruvex.trigger('T');
    // The first step has no `data` and gets the input record, the second gets 3 + 1 through
    // `done`, and the third gets undefined because the key `data` is present.
    expect(seen).toEqual([{ found: 3 }, 4, undefined]);
  });

  it('stops later rules, not later steps, on stopRules and reports preventDefault', async () => {
    const log: string[] = [];
    add(
      {
        id: 'stopping',
        trigger: 'T',
        salience: 9,
        resolve: [
          { action: (_input, done) => done({ stopRules: true, preventDefault: true }) },
          note(log, 'own step'),
        ],
      },
      { id: 'later', trigger: 'T', resolve: [note(log, 'later rule')] },
    );
    // The stop takes effect after all steps of the rule have run, so 'own step' is still logged.
    expect(await Ruvex.trigger('T')).toMatchObject({ preventDefault: true });
    expect(log).toEqual(['own step']);
  });

  it('goes on after a failed rule, then rejects; fireTrigger only tells whether to go on', async () => {
    const log: string[] = [];
    const failing = () => Promise.reject(new Error('no'));
    add(
      { id: 'fails', trigger: 'T', salience: 2, resolve: [{ action: failing }, note(log, 'skipped')] },
      { id: 'later', trigger: 'T', resolve: [note(log, 'later')] },
    );
    await expect(Ruvex.trigger('T')).rejects.toBeInstanceOf(RuleFailure);
    expect(await fireTrigger('T')).toBe(true);
    // One 'later' comes from each of the two firings; the rejected step ends its own rule, so
    // 'skipped' is missing.
    expect(log).toEqual(['later', 'later']);
  });

  it('still takes the older form of a rule', async () => {
    const log: string[] = [];
    add({
      id: 'old',
      trigger: 'T',
      expression: (_filter, resume) => resume(true),
      actionData: [
        {
          // Taking two parameters makes the engine wait for `callback`; without that call the
          // trigger would never settle.
          trueAction: (_filter, callback) => {
            log.push('ran');
            callback();
          },
        },
      ],
    });
    await Ruvex.trigger('T');
    expect(log).toEqual(['ran']);
  });
});

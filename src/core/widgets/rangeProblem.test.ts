/*
 * Checks that two range sentences made at once keep their own values, and that a "<" in them is
 * escaped.
 */
import { expect, it } from 'vitest';
import { outOfRange } from './rangeProblem';
import { registerTexts } from './testing';

it('names the range of each answer when two are refused at once', async () => {
  registerTexts({ ANSWER_OUT_OF_RANGE: '{{{ rangeStart }}} to {{{ rangeEnd }}}' }, 'CORE');
  expect(await Promise.all([outOfRange('1', '2'), outOfRange('<3', '4')])).toEqual(['1 to 2', '&lt;3 to 4']);
});

/*
 * Types into numeric boxes and checks which characters are kept, whether the answer counts as
 * given and may stand, and what names the box for a screen reader. The notice that explains a
 * refused number is replaced by a spy, so the tests count its calls.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { NotifyView } from '../messages';
import type { NumericTextBox } from './NumericTextBox';
import { ask, registerTexts, responses, type } from './testing';
import './NumericTextBox';

const explained = vi.spyOn(NotifyView.prototype, 'show').mockResolvedValue();

beforeEach(() => {
  document.body.innerHTML = '';
  explained.mockClear();
});

// A number out of range is still kept and counts as completed; only its validity fails. "4x2"
// merely loses its "x".
it.each([
  ['42', '42', true],
  ['4x2', '42', true],
  ['101', '101', false],
  ['0', '0', false],
])('typed "%s" is kept as "%s"; may it stand: %s', async (typed, kept, stands) => {
  const oxygen = await ask<NumericTextBox>({
    type: 'NumericTextBox',
    min: 1,
    // A bound may also be a function that gives its value later.
    max: async () => 100,
    step: '1',
  });
  type(oxygen, typed);
  expect([responses(oxygen), oxygen.completed, oxygen.isInputValid]).toEqual([[kept], true, stands]);
  expect(oxygen.validate()).toBe(stands);
  await vi.waitFor(() => expect(explained).toHaveBeenCalledTimes(stands ? 0 : 1));
});

it('an emptied box is unanswered again', async () => {
  const oxygen = await ask({ type: 'NumericTextBox', min: 1, max: 100 });
  type(oxygen, '42');
  type(oxygen, '');
  // Emptying removes the answer from the questionnaire instead of storing an empty one.
  expect([oxygen.completed, oxygen.questionnaire.answers.length]).toEqual([false, 0]);
});

it('keeps no more than the longest text, of accepted keys alone', async () => {
  const cell = await ask({ type: 'NumericTextBox', maxLength: 2, allowedKeyRegex: '[0-8]' });
  // Keys are sifted before the length is cut: "1a934" becomes "134", then "13". Cutting first
  // would leave only "1".
  type(cell, '1a934');
  expect([responses(cell), cell.$('input').val()]).toEqual([['13'], '13']);
});

it.each([
  [' ', 'Q1-text'],
  ['Oxygen', null],
])('with the label "%s" the box is named by %s', async (label, namedBy) => {
  registerTexts({ LABEL: label });
  document.body.setAttribute('aria-labelledby', 'Q1-text');
  const oxygen = await ask({ type: 'NumericTextBox', label: 'LABEL' });
  expect(oxygen.$('input').attr('aria-labelledby') ?? null).toBe(namedBy);
  // The setup empties the body but leaves its attributes, so this one has to be taken off here.
  document.body.removeAttribute('aria-labelledby');
});

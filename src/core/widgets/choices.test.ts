/*
 * Clicks through drawn choice widgets and checks what ends up in the questionnaire's answers.
 * `ask` draws the widget from its record; the tests then compare responses, the `completed` flag
 * and the marked choice, so they cover both directions: from a click to the store, and from the
 * store back to the screen.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Ruvex } from '../rules';
import { ask, click, openQuestionnaire, registerTexts, responses } from './testing';
import './CheckBox';
import './CustomRadioButton';

const answers = ['1', '2', '4'].map((value) => ({ text: `A${value}`, value }));

beforeEach(() => {
  document.body.innerHTML = '';
  registerTexts({ A1: 'One', A2: 'Two', A4: 'None' });
});

it("a tap on a choice's text answers the question once and tells the rules, with the answer in place", async () => {
  const answered = vi.fn();
  Ruvex.rules.add({
    id: 'spy',
    trigger: 'QUESTIONNAIRE:Answered/DIARY/Q1',
    resolve: [{ action: ({ answer }) => answered(answer.first().get('response')) }],
  });
  const radio = await ask({ type: 'CustomRadioButton', answers });
  expect(radio.completed).toBe(false);
  click(radio, '.btn-Q1_W_1');
  // The rules are told asynchronously. Waiting here before the second tap keeps the calls in
  // order: '2', then '4'.
  await vi.waitFor(() => expect(answered).toHaveBeenCalledOnce());
  click(radio, '.btn-Q1_W_2');
  await vi.waitFor(() => expect(answered.mock.calls).toEqual([['2'], ['4']]));
  // The rule set outlives this test, so the spy has to be taken out again.
  Ruvex.rules.remove('spy');
  expect(radio.completed).toBe(true);
  // One record remains after two taps: the second replaces the response. The alias joins IG, IGR
  // and IT with dots.
  expect(radio.questionnaire.answers.toJSON()).toEqual([
    expect.objectContaining({
      question_id: 'Q1',
      response: '4',
      IG: 'GROUP',
      IGR: 0,
      OQ_Alias: 'GROUP.0.ITEM',
    }),
  ]);
});

it('a later display shows the stored answer, and an answer changed from outside', async () => {
  const questionnaire = openQuestionnaire();
  // Both displays share this questionnaire; the second finds the answer there when it is
  // constructed.
  click(await ask({ type: 'RadioButton', answers }, { questionnaire }), '.btn-Q1_W_0');
  const again = await ask({ type: 'RadioButton', answers }, { questionnaire });
  const chosen = () => again.$('input:checked').closest('.choice').text().trim();
  expect([chosen(), again.completed]).toEqual(['One', true]);
  again.answer!.set('response', '2');
  expect([chosen(), again.completed]).toEqual(['Two', true]);
  // The model stays in the collection, but without a response it no longer counts as answered.
  again.answer!.set('response', undefined);
  expect([chosen(), again.completed]).toEqual(['', false]);
});

it('a ticked box is an answer of its own, and "All" excludes the others both ways', async () => {
  const exclusive = answers.map((one) => ({
    ...one,
    IT: `IT${one.value}`,
    exclude: one.value === '4' ? ['All'] : [],
  }));
  const boxes = await ask({ type: 'CheckBox', answers: exclusive });
  click(boxes, '#Q1_W_0');
  click(boxes, '#Q1_W_1');
  expect(boxes.answers.pluck('IT')).toEqual(['IT1', 'IT2']);
  // Ticking '4' drops IT1 and IT2; ticking '1' afterwards drops '4'.
  click(boxes, '#Q1_W_2');
  expect(responses(boxes)).toEqual(['4']);
  click(boxes, '#Q1_W_0');
  expect(responses(boxes)).toEqual(['1']);
  // Unticking removes the record itself, hence the length of 0 in the questionnaire.
  click(boxes, '#Q1_W_0');
  expect([responses(boxes), boxes.completed, boxes.questionnaire.answers.length]).toEqual([[], false, 0]);
});

// The string '0' is truthy, unlike the number, so a check by truthiness still counts it.
it('a box whose value is "0" counts as ticked', async () => {
  const affidavit = await ask({ type: 'CheckBox', answers: [{ text: 'OK', value: '0' }] });
  click(affidavit, 'input');
  expect([responses(affidavit), affidavit.completed]).toEqual([['0'], true]);
});

/*
 * Checks the number grid with a temperature of two cells, whole degrees and tenths, drawn in a
 * real questionnaire. askTemperature draws the matrix and returns its two cell widgets with the
 * questionnaire, so a test can type into a cell and then look at the stored answers, the markup or
 * the state of the whole matrix.
 */
import { beforeEach, expect, it } from 'vitest';
import { ask, openQuestionnaire, registerTexts, responses, type } from '@/core/widgets/testing';
import type { WidgetBase } from '@/core/widgets/WidgetBase';
import '@/core/widgets';
import './MatrixNumberInput';
import './MatrixNumberInputTemplates';
import './WeightDiary_NumericTextBox';

const cell = { step: 1, allowedKeyRegex: '[0-9]' };
/**
 * The tenths come first because the first cell of a row carries the text and later cells are
 * placed before it. The bounds of the whole degrees are async functions, the others plain numbers,
 * so both kinds are covered.
 */
const temperature = {
  type: 'MatrixNumberInput',
  className: 'TEMPERATURE grid',
  questions: [{ text: 'POINT' }],
  matrixHeaders: [{ text: 'TENTHS' }, { text: 'WHOLE' }],
  matrixAnswers: [
    [
      { ...cell, IT: 'right', min: 0, max: 9, maxLength: 1 },
      { ...cell, IT: 'left', min: async () => 32, max: async () => 46, maxLength: 3 },
    ],
  ],
};

/**
 * Passing in an earlier questionnaire draws a second matrix over the answers already stored there.
 * The matrix gets no IT, since the answers belong to its cells.
 */
async function askTemperature(questionnaire = openQuestionnaire()) {
  const matrix: any = await ask(temperature, { questionnaire, IT: undefined });
  const [tenths, whole]: WidgetBase[] = matrix.questionViews.map(({ widget }: any) => widget);
  return { matrix, tenths, whole, questionnaire };
}

/**
 * Lists inputs by id and separators by their text, in document order.
 */
const onScreen = (matrix: WidgetBase) =>
  matrix
    .$('input, .matrix-question')
    .map((_, part) => part.id || part.textContent)
    .get();

beforeEach(() => {
  document.body.innerHTML = '';
  registerTexts({ POINT: ',', TENTHS: 'Tenths', WHOLE: 'Whole' });
});

it('shows the whole number, the separator and the tenths on one line, at each drawing', async () => {
  const { matrix, whole } = await askTemperature();
  const line = ['left_WIDGET_input', ',', 'right_WIDGET_input'];
  expect(onScreen(matrix)).toEqual(line);
  type(whole, '37');
  // Two overlapping draws must neither double the cells nor lose the typed number.
  await Promise.all([matrix.render(), matrix.render()]);
  expect(onScreen(matrix)).toEqual(line);
  expect(matrix.$('#left input').val()).toBe('37');
  const names = matrix.$('input').map((_: number, input: Element) => input.getAttribute('aria-label'));
  expect(names.get()).toEqual(['Whole', 'Tenths']);
});

// The cell takes three digits, so '1234' is cut to '123'. Letters and emoji drop out before the
// cut, and when nothing is left, as with 'abc', no answer is stored.
it.each([
  ['1234', '123'],
  ['1x2', '12'],
  ['3😀7', '37'],
  ['abc', undefined],
])('"%s" in the whole degrees is stored as %s', async (typed, stored) => {
  const { whole, questionnaire } = await askTemperature();
  type(whole, typed);
  expect(questionnaire.answers.findWhere({ IT: 'left' })?.get('response')).toBe(stored);
  expect(whole.$('input').val()).toBe(stored ?? '');
});

it('is complete when each required cell is, and takes up its answers at the next display', async () => {
  const { matrix, tenths, whole, questionnaire } = await askTemperature();
  type(whole, '37');
  expect(matrix.completed).toBe(false);
  // The cell's widget starts out required, so the empty tenths held the matrix back until now. The
  // whole degrees stay required, which is why emptying them makes it incomplete again.
  tenths.mandatory = false;
  expect(matrix.completed).toBe(true);
  type(whole, '');
  expect(matrix.completed).toBe(false);
  type(whole, '37');
  type(tenths, '5');
  const again = await askTemperature(questionnaire);
  expect([again.matrix.completed, responses(again.whole), responses(again.tenths)]).toEqual([
    true,
    ['37'],
    ['5'],
  ]);
});

it('refuses a number that a cell does not allow, and empties all cells at once', async () => {
  const { matrix, whole, tenths, questionnaire } = await askTemperature();
  type(tenths, '5');
  type(whole, '50');
  // Being complete only means that the required cells are filled: 50 counts as an answer, but lies
  // above the maximum of 46 and fails validation.
  expect([matrix.completed, matrix.validate()]).toEqual([true, false]);
  expect([matrix.removeAllAnswers(), questionnaire.answers.length]).toEqual([true, 0]);
  // The result tells whether there was anything to remove.
  expect(matrix.removeAllAnswers()).toBe(false);
});

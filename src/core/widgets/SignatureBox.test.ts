/*
 * Follows a signature's strokes from one widget into the questionnaire, out again into a second
 * widget, and away once it is cleared.
 */
import { expect, it } from 'vitest';
import { ask, click, fakeCanvas, openQuestionnaire, registerTexts, responses } from './testing';

fakeCanvas();
/**
 * Imported dynamically because a static import would be hoisted and load the module before
 * fakeCanvas has run.
 */
const { signatureBoxOf } = await import('./SignatureBox');

const strokes = [{ points: [{ x: 1, y: 2, time: 3, pressure: 0.5 }] }] as any;

it('keeps the strokes with the form, shows them again, and drops them with the answer', async () => {
  registerTexts({ CLEAR_SIGNATURE: 'Clear' }, 'CORE');
  const questionnaire = openQuestionnaire();
  const signature = await ask({ type: 'SignatureBox' }, { questionnaire });
  signatureBoxOf(signature.$('.signature-box')[0])!.strokes = strokes;
  expect([responses(signature), questionnaire.data.ink]).toEqual([['1'], { signatureData: strokes }]);

  // Shares only the questionnaire with the first widget, so the strokes must come from there.
  const again = await ask({ type: 'SignatureBox' }, { questionnaire });
  expect([again.completed, signatureBoxOf(again.$('canvas')[0])!.strokes]).toEqual([true, strokes]);
  click(again, '.clear-signature');
  expect([again.completed, questionnaire.answers.length, questionnaire.data.ink]).toEqual([
    false,
    0,
    undefined,
  ]);
});

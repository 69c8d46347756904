/*
 * Runs the diary's study design in a questionnaire and checks three things: the order of screens
 * and its branches, the link between a measurement and its tick box, and the values worked out at
 * completion. Tests open the diary at a chosen screen, then type, tick or store answers directly.
 * The typing and ticking helpers wait for the rules on an answer, so that what follows sees their
 * effect.
 */
import { describe, expect, it } from 'vitest';
import { QV } from '@/application';
import { element, tick } from '@/core/questionnaire/testing';
import { templates } from '@/core/text';
import { finish, goOn, nextIsRefused, openAt, useDiaries } from '../testing';
import diary from '.';

useDiaries(diary.studyDesign);

/** The rules on an answer have run. */
const settled = () => new Promise((resolve) => setTimeout(resolve));

/**
 * Setting the value fires no event by itself, so an input event is sent that bubbles up to
 * listeners on parent elements.
 */
const enter = (widgetId: string, text: string) => {
  const input = element(`#${widgetId}_input`);
  input.value = text;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  return settled();
};

const toggle = (boxId: string) => {
  element(`#${boxId} input`).click();
  return settled();
};

/**
 * Stores an answer without its screen, for tests that start past the point where it would be
 * given.
 */
const answered = (IT: string, response: string) =>
  QV.Data.Questionnaire.addIT({
    question_id: IT,
    questionnaire_id: 'PRTDIARY',
    response,
    IG: 'PRTDIARY',
    IGR: 0,
    IT,
  });

const YES = 0;
const NO = 1;

// The part before the double line break is the lead and the rest the symptom; without a break the
// lead is empty.
it.each([
  ['How bad?<br><br>1. Cough', ['How bad?', '1. Cough']],
  ['1. Cough', ['', '1. Cough']],
])('shows every letter of the symptom question "%s"', (text, parts) => {
  const shown = document.createElement('div');
  shown.innerHTML = templates.display('PRTDIARY:SymptomQuestion', { id: 'q', text });
  expect([...shown.querySelectorAll('.symptom-lead, .symptom')].map((part) => part.textContent)).toEqual(
    parts,
  );
});

describe('the way through the diary', () => {
  it('asks everything in order, up to the new medication', async () => {
    const view = await openAt('PRTDIARY');
    const seen = [view.currentScreenId];
    while (view.currentScreenId !== 'PRTDIARY170') {
      for (const question of view.currentScreen!.questions) {
        // Each screen is answered so that the way on is open: the two measurements get a number,
        // other questions a click on their first input. The _q2 boxes are left alone, since
        // ticking one would clear the measurement beside it.
        const { widget } = view.questionViews.find(({ id }) => id === question.id)!;
        if (question.id === 'PRTDIARY150_q1') await enter('TEMPRT1N_left_WIDGET', '98');
        else if (question.id === 'PRTDIARY160_q1') await enter('PRTDIARY160_q1_W0', '99');
        else if (widget && !question.id.endsWith('_q2')) widget.$('input')[0].click();
      }
      seen.push(await goOn());
    }
    const screens = diary.studyDesign.screens!.map(({ id }) => id);
    // The screens seen must match the definition's own order, and the + 1 takes in PRTDIARY170
    // itself.
    expect(seen).toEqual(screens.slice(0, screens.indexOf('PRTDIARY170') + 1));
  });

  // 181 appears in the rows with symptoms, and 171 and 190 in those with both new medication and
  // the lower oxygen reading.
  it.each([
    { medication: YES, symptoms: YES, isWorse: true, path: ['171', '180', '181', '190', 'AFFIDAVIT'] },
    { medication: YES, symptoms: NO, isWorse: true, path: ['171', '180', '190', 'AFFIDAVIT'] },
    { medication: NO, symptoms: YES, isWorse: false, path: ['180', '181', 'AFFIDAVIT'] },
    { medication: NO, symptoms: NO, isWorse: false, path: ['180', 'AFFIDAVIT'] },
  ])('$path', async ({ medication, symptoms, isWorse, path }) => {
    const view = await openAt('PRTDIARY', 'PRTDIARY170');
    // The oxygen screen comes before the starting point, so its answer is stored directly; 94 and
    // 95 lie on either side of the limit.
    answered('OXYGEN1N', isWorse ? '94' : '95');
    tick('PRTDIARY170', medication);
    const seen = [];
    while (view.currentScreenId !== 'AFFIDAVIT') {
      seen.push((await goOn()).replace('PRTDIARY', ''));
      // Answered on arrival, because the next turn of the loop leaves this screen.
      if (view.currentScreenId === 'PRTDIARY180') tick('PRTDIARY180', symptoms);
    }
    expect(seen).toEqual(path);
  });
});

// The cell is the widget typed into, and IT the name its answer is stored under. For the
// temperature only the whole degrees are filled, which is enough to go on.
describe.each([
  { screen: 'PRTDIARY150', cell: 'TEMPRT1N_left_WIDGET', IT: 'TEMPRT1N_left', value: '98' },
  { screen: 'PRTDIARY160', cell: 'PRTDIARY160_q1_W0', IT: 'OXYGEN1N', value: '97' },
])('the measurement on $screen', ({ screen, cell, IT, value }) => {
  const box = () => element(`#${screen}_q2 input`);
  const stored = () =>
    QV.Data.Questionnaire.queryAnswersByIT(IT).map((answer: any) => answer.get('response'));

  it('is required unless it was not done', async () => {
    await openAt('PRTDIARY', screen);
    expect(nextIsRefused()).toBe(true);
    await enter(cell, value);
    expect(nextIsRefused()).toBe(false);
    await toggle(`${screen}_q2`);
    // Ticking empties the box on screen and removes the stored answer as well. Unticking does not
    // bring the number back, so the screen refuses to go on again.
    expect([nextIsRefused(), element(`#${cell}_input`).value, stored()]).toEqual([false, '', []]);
    await toggle(`${screen}_q2`);
    expect(nextIsRefused()).toBe(true);
  });

  it('takes the place of the tick, and then stays required', async () => {
    await openAt('PRTDIARY', screen);
    await toggle(`${screen}_q2`);
    await enter(cell, value);
    expect([box().checked, nextIsRefused(), stored()]).toEqual([false, false, [value]]);
    // Emptying the box does not restore the tick that typing removed, so the user has to tick it
    // again to go on.
    await enter(cell, '');
    expect(nextIsRefused()).toBe(true);
    await toggle(`${screen}_q2`);
    expect(nextIsRefused()).toBe(false);
  });

  // Nothing is toggled after the return, so displaying the screen must itself make the measurement
  // optional again.
  it('is still optional when the user comes back to a ticked box', async () => {
    const view = await openAt('PRTDIARY', screen);
    await toggle(`${screen}_q2`);
    await goOn();
    await view.back();
    expect([view.currentScreenId, box().checked, nextIsRefused()]).toEqual([screen, true, false]);
  });
});

// Tenths alone are no measurement, so unlike whole degrees they leave the tick in place.
it('keeps the tick when only tenths are typed', async () => {
  await openAt('PRTDIARY', 'PRTDIARY150');
  await toggle('PRTDIARY150_q2');
  await enter('TEMPRT1N_right_WIDGET', '5');
  expect([element('#PRTDIARY150_q2 input').checked, nextIsRefused()]).toEqual([true, false]);
});

describe('the completed form', () => {
  // Stores the answers, jumps to the affidavit and finishes, then keeps just the temperature and
  // WRSCND1B answers.
  const complete = async (answers: Record<string, string>) => {
    const view = await openAt('PRTDIARY');
    for (const [IT, response] of Object.entries(answers)) answered(IT, response);
    await view.displayScreen('AFFIDAVIT');
    const stored = await finish();
    return Object.fromEntries(
      Object.entries(stored).flatMap(([alias, response]) =>
        /^PRTDIARY\.0\.(TEMPRT1N.*|WRSCND1B)$/.test(alias) ? [[alias.slice(11), response]] : [],
      ),
    );
  };

  // The parts are joined into one number, with 0 for absent tenths: 101 becomes 101.0. Tenths
  // without whole degrees give no temperature. The filter would let the two parts through, so the
  // exact match also shows that they are gone. WRSCND1B is '1' for 101 and '0' for 98.5 or no
  // reading.
  it.each([
    [
      { TEMPRT1N_left: '98', TEMPRT1N_right: '5' },
      { TEMPRT1N: '98.5', WRSCND1B: '0' },
    ],
    [{ TEMPRT1N_left: '101' }, { TEMPRT1N: '101.0', WRSCND1B: '1' }],
    [{ TEMPRT1N_right: '5' }, { WRSCND1B: '0' }],
    [{}, { WRSCND1B: '0' }],
  ])('of %j holds %j', async (answers, expected) => {
    expect(await complete(answers as Record<string, string>)).toEqual(expected);
  });

  // The parts are not joined and WRSCND1B is not added.
  it('stays as it is in screenshot mode', async () => {
    localStorage.setItem('screenshot', 'true');
    expect(await complete({ TEMPRT1N_left: '98' })).toEqual({ TEMPRT1N_left: '98' });
  });
});

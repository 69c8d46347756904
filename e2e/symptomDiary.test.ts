/*
 * Fills in the symptom diary in a browser, one evening after another, and compares the screens
 * passed and the items received with what is expected. One device serves all the tests: training
 * is finished on it once, then nextDiary completes a diary with the calm day's answers overlaid by
 * the test's own, and waits for the form. The tests therefore run in the order written and share
 * the device and the day counter. An answer that is a function works the screen itself, which is
 * where the finer checks sit.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Device, openDevice } from './support/device';
import {
  type Answers,
  calmDay,
  comeBack,
  completeDiary,
  currentScreen,
  finishTraining,
  openDiary,
} from './support/patient';

let device: Device;
/**
 * Counts diaries, not dates: training is finished on 2 March, diary 1 follows without coming back,
 * and diary 2 comes back on 2026-03-03. The date is built with a single digit, so it holds up to
 * diary 8, on 2026-03-09.
 */
let day = 1;

beforeAll(async () => {
  device = await openDevice();
  await finishTraining(device.page, '2026-03-02T18:00:00-05:00');
});
afterAll(() => device.close());

const degrees = '#TEMPRT1N_left_WIDGET_input';
const tenths = '#TEMPRT1N_right_WIDGET_input';
const oxygen = '#PRTDIARY160_q1_W0_input';
const notDone = 'section.screen input[type=checkbox]';
const nextAllowed = (page: Page) => page.isEnabled('#nextItem');

/** Tries to go on with a value out of range; gives what the app says to that. */
async function refusal(page: Page, input: string, value: string): Promise<string | null> {
  await page.fill(input, value);
  await page.click('#nextItem');
  const said = await page.textContent('#modal-body');
  await page.click('#ok');
  return said;
}

/** Completes the next day's diary; gives the screens after the measurements and the items that arrived. */
async function nextDiary(answers: Answers) {
  const { page, service } = device;
  // Earlier diaries have left their forms with the service, so the new one is known by the count
  // going up by one.
  const before = (await service.received()).forms.length;
  if (day > 1) await comeBack(page, `2026-03-0${day + 1}T18:00:00-05:00`);
  // Moved on before the diary is filled in, so a test that fails midway doesn't leave its date to
  // the next one.
  day += 1;
  await openDiary(page, 'PRTDIARY');
  const seen = await completeDiary(page, { ...calmDay, ...answers });
  await expect.poll(async () => (await service.received()).forms.length).toBe(before + 1);
  const form = (await service.received()).forms.at(-1);
  const items = form.answers.map((answer: any) => [answer.OQ_Alias, answer.response]);
  // Without PRTDIARY170 among the screens, indexOf gives -1 and the slice holds the last screen
  // alone, so the comparison of the end fails.
  return { end: seen.slice(seen.indexOf('PRTDIARY170')), items: Object.fromEntries(items), form };
}

const severities = [
  ...['STNOSE1L', 'THROAT1L', 'BREATH1L', 'COUGHS1L', 'ENERGY1L', 'MUSCLE1L', 'HEDACH1L', 'SHIVER1L'],
  ...['FEVRSH1L', 'NAUSEA1L', 'VOMITG1L', 'DIARHA1L', 'SMELNG1L', 'TASTNG1L'],
];

it('stores the answers of a calm day, with the items that are worked out from them', async () => {
  const { end, items } = await nextDiary({});
  expect(end).toEqual(['PRTDIARY170', 'PRTDIARY180', 'AFFIDAVIT']);
  expect(items).toEqual({
    ...Object.fromEntries(severities.map((name) => [`PRTDIARY.0.${name}`, '0'])),
    'PRTDIARY.0.TEMPRT1N': '98.4',
    'PRTDIARY.0.OXYGEN1N': '98',
    'PRTDIARY.0.NEWMED1L': '0',
    'PRTDIARY.0.OTHRSM1L': '0',
    'PRTDIARY.0.WRSCND1B': '0',
    'Protocol.0.Protocol': '1',
    'CG.0.MVXRole': '0',
    AFFIDAVIT: '1',
  });
});

it('shows both notes and the advice on a worse day, and refuses values out of range', async () => {
  const { end, items } = await nextDiary({
    PRTDIARY020: 2,
    PRTDIARY110: 3,
    PRTDIARY150: async (page) => {
      expect(await refusal(page, degrees, '89')).toBe('The answer must be between 90 and 115.');
      expect(await refusal(page, degrees, '116')).toBe('The answer must be between 90 and 115.');
      // A refused value stays in its box until fill replaces it. Only the degrees are filled here,
      // and the item still arrives as 99.0.
      expect(await page.inputValue(degrees)).toBe('116');
      await page.fill(degrees, '99');
    },
    PRTDIARY160: async (page) => {
      expect(await refusal(page, oxygen, '101')).toBe('The answer must be between 1 and 100.');
      await page.fill(oxygen, '95');
    },
    PRTDIARY170: 0,
    PRTDIARY180: 0,
  });
  expect(end).toEqual([
    ...['PRTDIARY170', 'PRTDIARY171', 'PRTDIARY180', 'PRTDIARY181', 'PRTDIARY190', 'AFFIDAVIT'],
  ]);
  expect(items).toMatchObject({
    'PRTDIARY.0.THROAT1L': '2',
    'PRTDIARY.0.VOMITG1L': '3',
    'PRTDIARY.0.TEMPRT1N': '99.0',
    'PRTDIARY.0.NEWMED1L': '1',
    'PRTDIARY.0.OTHRSM1L': '1',
    'PRTDIARY.0.WRSCND1B': '1',
  });
});

it('takes a measurement or its not-done box, whichever came last, also after going back', async () => {
  const { end, items } = await nextDiary({
    PRTDIARY150: async (page) => {
      await page.fill(degrees, '98');
      await page.fill(tenths, '6');
      await page.check(notDone);
      // The tick empties both halves of the temperature, and typing a number takes the tick away
      // again. With neither, Next is locked.
      expect([await page.inputValue(degrees), await page.inputValue(tenths)]).toEqual(['', '']);
      expect(await nextAllowed(page)).toBe(true);
      await page.fill(degrees, '98');
      expect(await page.isChecked(notDone)).toBe(false);
      await page.fill(degrees, '');
      expect(await nextAllowed(page)).toBe(false);
      await page.check(notDone);
    },
    PRTDIARY160: async (page) => {
      await page.fill(oxygen, '90');
      await page.check(notDone);
      await page.click('#prevItem');
      await page.waitForSelector('section.PRTDIARY150 input[type=checkbox]:checked');
      // A tick that is still there after going back has to count as an answer by itself, without
      // being set again.
      await page.waitForSelector('#nextItem:enabled');
      await page.click('#nextItem');
      await page.waitForSelector('section.PRTDIARY160 input[type=checkbox]:checked');
      expect(await page.inputValue(oxygen)).toBe('');
    },
  });
  expect(end).toEqual(['PRTDIARY170', 'PRTDIARY180', 'AFFIDAVIT']);
  expect(items).toMatchObject({
    'PRTDIARY.0.TEMPND1B': '1',
    'PRTDIARY.0.OXYGND1B': '1',
    'PRTDIARY.0.WRSCND1B': '0',
  });
  // A partial match passes over surplus items, so these absences are checked apart; joining the
  // keys finds the name inside a longer one too.
  expect(Object.keys(items)).not.toContain('PRTDIARY.0.OXYGEN1N');
  expect(Object.keys(items).join()).not.toContain('TEMPRT1N');
});

it('forgets the answer of a path that was left, and asks before it gives up a diary', async () => {
  const { page } = device;
  const { end, items } = await nextDiary({
    PRTDIARY180: async (open) => {
      await open.check('section.screen input >> nth=0');
      await open.click('#nextItem');
      await open.waitForSelector('section.PRTDIARY181');
      await open.click('#cancelItem');
      await open.click('#modal #cancel');
      expect(await currentScreen(page)).toBe('PRTDIARY181');
      await open.click('#prevItem');
      await open.waitForSelector('section.PRTDIARY180 input:checked');
      // The second choice leads past PRTDIARY181, and OTHRSM1L must arrive as 0, although the
      // first choice had already opened that screen.
      await open.check('section.screen input >> nth=1');
    },
  });
  expect(end).toEqual(['PRTDIARY170', 'PRTDIARY180', 'AFFIDAVIT']);
  expect(items).toMatchObject({ 'PRTDIARY.0.OTHRSM1L': '0', 'PRTDIARY.0.WRSCND1B': '0' });
});

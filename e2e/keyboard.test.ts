/*
 * Completes a diary without a mouse and checks on each screen that the controls have names for a
 * screen reader. Training is finished beforehand, so that the diary is on offer. The loop follows
 * whatever screens appear, answers the few that need special keys, and ends when no screen is
 * left; the form at the back end then proves that the keys had the intended effect.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Device, openDevice } from './support/device';
import { currentScreen, finishTraining } from './support/patient';

let device: Device;
beforeAll(async () => {
  device = await openDevice();
  await finishTraining(device.page, '2026-03-02T18:00:00-05:00');
});
afterAll(() => device.close());

/** Presses Tab until an element has the focus. */
async function tabTo(selector: string): Promise<void> {
  const { page } = device;
  // The limit turns an element that can't be reached into an error instead of an endless loop. Tab
  // comes before the check, so focus moves at least once.
  for (let presses = 0; presses < 15; presses++) {
    await page.keyboard.press('Tab');
    if (await page.evaluate((wanted) => document.activeElement?.matches(wanted), selector)) return;
  }
  throw new Error(`Tab doesn't lead to ${selector}`);
}

async function press(selector: string, key = 'Enter'): Promise<void> {
  await tabTo(selector);
  await device.page.keyboard.press(key);
}

/** Controls that a reader would announce without a name. */
const unnamed = /^\s*- (textbox|radio|checkbox|button|group|heading)(?! ")/m;

it('takes a whole diary by keyboard, in degrees Celsius, and names all that a reader meets', async () => {
  const { page, service } = device;
  await page.evaluate(() => {
    (globalThis as any).QV.Preferred = { language: 'en', locale: 'CA' };
  });
  const type = async (name: string, text: string) => {
    await tabTo('section.screen input[type=tel]');
    expect(await page.getByRole('textbox', { name }).evaluate((box) => box === document.activeElement)).toBe(
      true,
    );
    // Selects what is in the box, so that typing replaces it.
    await page.keyboard.press('Control+A');
    await page.keyboard.type(text);
  };

  await press('#PRTDIARY');
  await page.waitForSelector('section.PRTDIARY001');
  const seen: string[] = [];
  while (await page.$('section.screen')) {
    const screen = (await currentScreen(page))!;
    seen.push(screen);
    // Focus has to be on the new screen's heading before the first Tab, or the tabbing would start
    // from a place that is about to vanish.
    await page.waitForFunction(() => document.activeElement?.matches('section.screen [role=heading]'));
    expect(await page.locator('#application').ariaSnapshot()).not.toMatch(unnamed);
    if (screen === 'PRTDIARY150') {
      // 47.9 is above the limit of 46, so the message appears. Closing it has to put the focus
      // back on the whole degrees; 37 replaces 47 there, the 9 stays, and the form gets 37.9.
      await type('Whole degrees', '47');
      await type('Tenths of a degree', '9');
      await press('#nextItem');
      await page.getByRole('alertdialog', { name: 'The answer must be between 32 and 46.' }).waitFor();
      await page.keyboard.press('Enter');
      await page.waitForFunction(() => document.activeElement?.matches('#TEMPRT1N_left_WIDGET_input'));
      await page.keyboard.press('Control+A');
      await page.keyboard.type('37');
    } else if (screen === 'PRTDIARY160') {
      await press('section.screen input[type=checkbox]', 'Space');
    } else if (await page.$('section.screen input')) {
      await press('section.screen input', 'Space');
      // Space picks the first option, and on the screens ending in 170 and 180 the arrow key moves
      // on to the next one.
      if (/1[78]0$/.test(screen)) await page.keyboard.press('ArrowDown');
    }
    await press('#nextItem');
    // Without this wait the loop could meet the screen it has just left and answer it twice.
    await page.waitForFunction((left) => !document.querySelector(`section.screen.${left}`), screen);
  }
  expect(seen.slice(-3)).toEqual(['PRTDIARY170', 'PRTDIARY180', 'AFFIDAVIT']);
  await expect.poll(async () => (await service.received()).forms.length).toBe(2);
  // The training was received first, so the diary is the second form.
  const { answers } = (await service.received()).forms[1];
  const items = Object.fromEntries(answers.map(({ IT, response }: any) => [IT, response]));
  expect(items).toMatchObject({ TEMPRT1N: '37.9', OXYGND1B: '1', WRSCND1B: '0' });
});

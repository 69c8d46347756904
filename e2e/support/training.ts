import type { Page } from 'playwright-core';
import { type Answers, currentScreen } from './patient';

const MODULE = 'HHTrainingModule';

/** Shows every screen that the training module defines, and has the form keep the loop's answers. */
export async function showWholeTraining(page: Page): Promise<void> {
  await page.waitForSelector(`#questionnairesList #${MODULE}`);
  await page.evaluate((module) => {
    const { questionnaires, screens, questions } = (globalThis as any).QV.StudyDesign;
    const ids = screens.map(({ id }: { id: string }) => id).filter((id: string) => id.startsWith(module));
    questionnaires.get(module).set('screens', ids);
    const review = questions.find(({ id }: { id: string }) => id === `${module}_180_LOOP2_q1`).widget;
    for (const field of review.fields) field.localOnly = !field.consideredForReviewScreen;
  }, MODULE);
}

export async function arriveAt(page: Page, screen: string): Promise<void> {
  await page.waitForSelector(`section.screen.${MODULE}_${screen} .question`);
}

/** Presses Next or Back, and waits until another screen is shown. */
export async function go(page: Page, button: '#nextItem' | '#prevItem', screen: string): Promise<void> {
  await page.click(button);
  await arriveAt(page, screen);
}

/** The rows of the review screen from top to bottom; sample entries are in brackets. */
export const rows = (page: Page): Promise<string[]> =>
  page.$$eval('.genericDataRowClass', (found) =>
    found.map((row) => {
      const text = [...row.children].map(({ textContent }) => textContent).join(' ');
      return row.matches('.loopingHistoricalBackground') ? `(${text})` : text;
    }),
  );

/** A day at the study site, as answers hold it. */
export const day = (daysAgo: number): string =>
  new Date(Date.now() - daysAgo * 86_400_000).toLocaleDateString('en-CA', { timeZone: 'America/New_York' });

const OPEN = '.picker-dialog[open]';
const set = (page: Page) => page.click(`${OPEN} [value=set]`);

async function press(page: Page, key: string, times: number): Promise<void> {
  for (let count = 0; count < times; count++) await page.keyboard.press(key);
}

/** Chooses a day on the calendar, which opens at today. */
export async function pickDay(page: Page, daysAgo: number): Promise<void> {
  await page.click('section.screen .date-box');
  await page.focus(`${OPEN} .today`);
  const isReached = () =>
    page.evaluate((days) => {
      const wanted = new Date();
      wanted.setDate(wanted.getDate() - days);
      return (document.activeElement as any).dateObj.toDateString() === wanted.toDateString();
    }, daysAgo);
  // At the start of a month the key may lead through later days first.
  while (!(await isReached())) await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('Enter');
  await set(page);
}

/** Turns the clock to a time, "23:15", with its plus and minus signs. */
export async function pickTime(page: Page, time: string): Promise<void> {
  const [hour, minute] = time.split(':').map(Number);
  await page.click('section.screen .time-box');
  const shown = async () => {
    const [hours, minutes, half] = await page.locator(`${OPEN} .clock output`).allTextContents();
    return [half ? (Number(hours) % 12) + (half === 'PM' ? 12 : 0) : Number(hours), Number(minutes)];
  };
  const turn = (unit: number, by: number) =>
    page
      .locator(`${OPEN} .clock > div >> nth=${unit}`)
      .locator(`button >> nth=${by > 0 ? 0 : 1}`)
      .evaluate((button: HTMLElement, times) => {
        for (let count = 0; count < times; count++) button.click();
      }, Math.abs(by));
  await turn(1, minute - (await shown())[1]);
  await turn(0, hour - (await shown())[0]);
  await set(page);
}

const fill = (selector: string, value: string) => (page: Page) =>
  page.fill(`section.screen ${selector}`, value);
const tap = (selector: string) => (page: Page) => page.click(`section.screen ${selector}`);

/** Takes what a picker opens with, or what so many turns of its wheel lead to; its box then begins with that. */
const choose =
  (turns = 0, shown = '') =>
  async (page: Page) => {
    await page.click('section.screen .picker-box');
    await press(page, 'ArrowDown', turns);
    // A wheel that can't bring a row to its middle turns back.
    await page.waitForTimeout(100);
    await set(page);
    if (shown) await page.waitForSelector(`section.screen .picker-box[value^="${shown}"]`);
  };

/** An answer to each practice question that isn't a choice of one. */
export const practice: Answers = Object.fromEntries(
  Object.entries({
    '050_DD': (page: Page) => page.selectOption('section.screen select', '3'),
    '060_MS': tap('.choice >> nth=1'),
    '060_CMS': tap('.choice >> nth=3'),
    // With a finger, and right on the hidden mark, which lies in the middle.
    '080_HVAS': (page: Page) => page.tap('section.screen input'),
    '090_VVAS': tap('input'),
    '100_DC': (page: Page) => pickDay(page, 0),
    '110_DS': choose(1, day(-1).slice(-2)),
    '120_TP': choose(),
    '130_DTC': async (page: Page) => {
      await pickDay(page, 1);
      await pickTime(page, '08:15');
    },
    '140_NS': choose(12, '12'),
    '140_NSEH': tap('.step >> nth=1'),
    '140_NSEV': tap('.step >> nth=0'),
    '150_NTB': fill('input', '70'),
    '160_FTB': fill('textarea', 'blue'),
    '170_BC': fill('input', '4006381333931'),
  }).map(([name, answer]) => [`${MODULE}_${name}`, answer]),
);

/** Answers the practice questions up to the given screen. */
export async function practiseUntil(page: Page, last: string): Promise<void> {
  for (
    let screen = await currentScreen(page);
    screen !== `${MODULE}_${last}`;
    screen = await currentScreen(page)
  ) {
    const answer = practice[screen!];
    if (typeof answer === 'function') await answer(page);
    else if (await page.$('section.screen input[type=radio]'))
      await page.check('section.screen input >> nth=0');
    await page.click('#nextItem');
    await page.waitForFunction((left) => !document.querySelector(`section.screen.${left}`), screen!);
  }
}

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

/** A day at the study site, as date inputs take it. */
export const day = (daysAgo: number): string =>
  new Date(Date.now() - daysAgo * 86_400_000).toLocaleDateString('en-CA', { timeZone: 'America/New_York' });

const fill = (selector: string, value: string) => (page: Page) =>
  page.fill(`section.screen ${selector}`, value);
const tap = (selector: string) => (page: Page) => page.click(`section.screen ${selector}`);
const now = () =>
  new Date().toLocaleTimeString('en-GB', {
    timeZone: 'America/New_York',
    hour: '2-digit',
    minute: '2-digit',
  });

/** An answer to each practice question that isn't a choice of one. */
export const practice: Answers = Object.fromEntries(
  Object.entries({
    '050_DD': (page: Page) => page.selectOption('section.screen select', '3'),
    '060_MS': tap('.choice >> nth=1'),
    '060_CMS': tap('.choice >> nth=3'),
    '080_HVAS': tap('input'),
    '090_VVAS': tap('input'),
    '100_DC': fill('input', day(0)),
    '110_DS': fill('input', day(1)),
    '120_TP': (page: Page) => page.fill('section.screen input', now()),
    '130_DTC': async (page: Page) => {
      await page.fill('.date-input', day(1));
      await page.fill('.time-input', '08:15');
    },
    '140_NS': fill('input', '12'),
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

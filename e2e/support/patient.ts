import type { Page } from 'playwright-core';
import { firstTry } from '../../server/Study';
import { settings } from '../../src/settings';
import { APP } from './device';

export const OWN_PASSWORD = '8642';

/** Takes an empty device to the screen that asks for the set-up code. */
export async function openActivation(page: Page, environment = 'dev'): Promise<void> {
  await page.goto(APP);
  for (const step of ['Welcome', 'END USER LICENSE', 'Privacy Policy']) {
    await page.waitForSelector(`.page-title:text-is("${step}")`);
    await page.click('#submit');
  }
  await page.selectOption('#environment', environment);
}

/** Takes an empty device through the set-up to its sign-in screen. */
export async function setUp(page: Page, code = firstTry.setupCode, environment = 'dev'): Promise<void> {
  await openActivation(page, environment);
  await page.fill('#setup-code', code);
  await page.click('#submit');
  await page.waitForSelector('#time-zone');
  await page.click('#submit');
  await page.waitForSelector('#setup-view .lead');
  await page.click('#submit');
  if (code === settings.trainerSetupCode) await page.click('#trainer-language-view #submit');
  await page.waitForSelector('#login-view #password');
}

export async function signIn(page: Page, password: string, user?: string): Promise<void> {
  if (user) await page.selectOption('#user', { label: user });
  await page.fill('#password', password);
  await page.click('#login-view #submit');
}

/** The participant's first sign-in, at which she chooses a password of her own. */
export async function firstSignIn(page: Page): Promise<void> {
  await signIn(page, firstTry.participantPassword);
  await page.fill('#new-password', OWN_PASSWORD);
  await page.fill('#confirm-password', OWN_PASSWORD);
  await page.click('#submit');
  await page.waitForSelector('#dashboard-view');
}

/** Changes the participant's language on the device and at the back end. */
export async function speak(page: Page, language: string): Promise<void> {
  await page.evaluate(async (pair) => {
    const { Users } = (globalThis as any).QV.Collection;
    // A sync that is under way would bring the old one back if this were not a change like the app's own.
    await navigator.locks.request('storing', async () => {
      const user = (await Users.fetchCollection()).findWhere({ role: 'subject' });
      await user.save({ language: pair, updated: Math.max(Date.now(), user.get('updated') + 1) });
    });
    await new Users().syncUsers();
  }, language);
}

export async function openDiary(page: Page, id: string): Promise<void> {
  await page.click(`#questionnairesList #${id}`);
  await page.waitForSelector(`#${id} section.screen`);
}

export const currentScreen = (page: Page): Promise<string | undefined> =>
  page.evaluate(() => document.querySelector('section.screen')?.classList[1]);

/** What to do on a screen: the position of the answer to choose, or anything else. */
export type Answers = Record<string, number | ((page: Page) => Promise<unknown>)>;

/** Fills in the open diary, taking the first answer where none is named, and signs it. Gives the screens seen. */
export async function completeDiary(
  page: Page,
  answers: Answers = {},
  home = '#dashboard-view',
): Promise<string[]> {
  const seen: string[] = [];
  while (seen.at(-1) !== 'AFFIDAVIT') {
    const screen = await currentScreen(page);
    if (!screen) throw new Error(`No screen after ${seen.at(-1)}`);
    seen.push(screen);
    const answer = answers[screen];
    if (typeof answer === 'function') await answer(page);
    else if (screen === 'AFFIDAVIT') await page.check('section.screen input[type=checkbox]');
    else if (await page.$('section.screen input[type=radio]')) {
      await page
        .locator('section.screen input[type=radio]')
        .nth(answer ?? 0)
        .check();
    }
    await page.click('#nextItem');
    await page.waitForFunction((left) => !document.querySelector(`section.screen.${left}`), screen);
  }
  await page.waitForSelector(home);
  return seen;
}

export const training: Answers = {
  HHTrainingModule_150_NTB: (page) => page.fill('section.screen input', '70'),
};

/** A diary of a good day: nothing hurts, temperature and oxygen as they should be. */
export const calmDay: Answers = {
  PRTDIARY150: async (page) => {
    await page.fill('#TEMPRT1N_left_WIDGET_input', '98');
    await page.fill('#TEMPRT1N_right_WIDGET_input', '4');
  },
  PRTDIARY160: (page) => page.fill('section.screen input[type=tel]', '98'),
  PRTDIARY170: 1,
  PRTDIARY180: 1,
};

/** Takes an empty device to the dashboard of a participant who has done her training, at the given moment. */
export async function finishTraining(page: Page, time: string): Promise<void> {
  await page.clock.install();
  await setUp(page);
  await page.clock.setSystemTime(time);
  await firstSignIn(page);
  await openDiary(page, 'HHTrainingModule');
  await completeDiary(page, training);
  await page.waitForSelector('#questionnairesList #PRTDIARY');
}

/** Lets the time pass until a moment at which the participant, long signed out, comes back to her device. */
export async function comeBack(page: Page, time: string): Promise<void> {
  await page.clock.setSystemTime(time);
  await page.waitForSelector('#login-view #password');
  await signIn(page, OWN_PASSWORD);
  await page.waitForSelector('#dashboard-view :is(#questionnairesList > *, #no-diaries:not([hidden]))');
}

export const offered = (page: Page): Promise<string[]> =>
  page.$$eval('#questionnairesList > *', (items) => items.map((item) => item.id));

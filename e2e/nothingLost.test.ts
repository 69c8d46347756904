/*
 * Puts a diary through a closed page, failing storage, a lost network, a second tab and an expired
 * session, and compares what reached the service with what was there before. The tests share one
 * device: beforeAll takes it through the training, then beforeEach moves its clock to the next
 * evening, signs in, notes the forms that have arrived and opens a new PRTDIARY. They therefore
 * rely on their order, and a test that closes device.page has to put a working page in its place.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { APP, type Device, openDevice } from './support/device';
import {
  calmDay,
  comeBack,
  completeDiary,
  currentScreen,
  finishTraining,
  OWN_PASSWORD,
  offered,
  openDiary,
  signIn,
} from './support/patient';

let device: Device;
/**
 * The day of March for the current test. beforeEach raises it first, so the five tests run on the
 * 3rd to the 7th. The date strings put a fixed 0 before it, so it must stay below 10.
 */
let day = 2;
let arrived: string[];

const forms = async (): Promise<string[]> =>
  (await device.service.received()).forms.map(({ formId }: { formId: string }) => formId);

/** Waits until the forms since the last day have arrived and nothing is left on the device. */
async function expectOneMore(page: Page): Promise<void> {
  await expect.poll(forms).toHaveLength(arrived.length + 1);
  await page.waitForSelector('#stored-reports', { state: 'hidden' });
  expect(await offered(page)).toEqual([]);
}

async function openTab(): Promise<Page> {
  const page = await device.context.newPage();
  await page.goto(APP);
  await signIn(page, OWN_PASSWORD);
  // A listed diary or the visible #no-diaries note shows that the dashboard has been filled; the
  // view alone could still be empty.
  await page.waitForSelector('#dashboard-view :is(#questionnairesList > *, #no-diaries:not([hidden]))');
  return page;
}

/** Changes to a tab. Without a window, the browser takes every tab for visible and doesn't tell the page. */
async function turnTo(page: Page): Promise<void> {
  await page.bringToFront();
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
}

beforeAll(async () => {
  device = await openDevice();
  await finishTraining(device.page, '2026-03-02T18:00:00-05:00');
});
afterAll(() => device.close());

beforeEach(async () => {
  day += 1;
  await comeBack(device.page, `2026-03-0${day}T18:00:00-05:00`);
  // Read before the diary is opened, so forms from earlier tests count as old and only this test's
  // diary can add to them.
  arrived = await forms();
  await openDiary(device.page, 'PRTDIARY');
});

it('keeps a diary whose page is closed right after signing', async () => {
  const closing = completeDiary(device.page, {
    ...calmDay,
    // The page closes inside this answer, so completeDiary's own click on #nextItem afterwards
    // fails. That is the rejection expected below.
    AFFIDAVIT: async (page) => {
      await page.check('section.screen input');
      await page.click('#nextItem');
      await page.close();
    },
  });
  await expect(closing).rejects.toThrow('closed');
  // beforeEach and the later tests go on using device.page, so the closed page has to be replaced.
  device.page = await openTab();
  await expectOneMore(device.page);
});

it('keeps a diary when storage fails once and the service breaks off in the middle', async () => {
  const { page, service } = device;
  await service.control({ away: true });
  // Not awaited yet: completeDiary waits for the affidavit screen to go, and the click on #retry
  // that gets it there comes only further down.
  const storing = completeDiary(page, {
    ...calmDay,
    AFFIDAVIT: async () => {
      await page.check('section.screen input');
      await page.evaluate(() => {
        const { transaction } = IDBDatabase.prototype;
        IDBDatabase.prototype.transaction = function (names, mode, options) {
          // Only a write transaction that includes the Dashboard store fails. The names may be one
          // string or a list, which flat() evens out.
          if (mode !== 'readwrite' || ![names].flat().includes('Dashboard')) {
            return transaction.call(this, names, mode, options);
          }
          // Putting the original back before throwing limits the failure to one call, so the retry
          // finds working storage.
          IDBDatabase.prototype.transaction = transaction;
          throw new DOMException('The disk is full', 'QuotaExceededError');
        };
      });
    },
  });
  await page.click('#retry');
  await storing;
  await page.waitForSelector('#stored-reports:not([hidden])');
  await service.control({ away: false, fault: { mode: 'cutAfter', times: 1, path: '/api/forms' } });
  await expect
    .poll(async () => {
      // fastForward reads 01:00 as one minute. Each poll moves the page's clock on by that much,
      // so a delayed new attempt comes due without real waiting.
      await page.clock.fastForward('01:00');
      return page.isHidden('#stored-reports');
    })
    .toBe(true);
  await expectOneMore(page);
});

it('sends a diary once that was filled in without a network, with the app open twice', async () => {
  const { page, context } = device;
  const other = await openTab();
  const sent: string[] = [];
  context.on('requestfinished', (request) => {
    // Listening on the context covers both tabs. Requests that fail for want of a network don't
    // raise requestfinished and so aren't counted.
    if (request.method() === 'POST' && request.url().endsWith('/api/forms')) sent.push(request.url());
  });
  await turnTo(page);
  await context.setOffline(true);
  await completeDiary(page, calmDay);
  await page.waitForSelector('#stored-reports:not([hidden])');
  await other.bringToFront();
  // This tab still lists the diary that the first one has just completed. Choosing it must lead to
  // #no-diaries, not open it a second time.
  await other.click('#questionnairesList #PRTDIARY');
  await other.waitForSelector('#no-diaries:not([hidden])');
  await context.setOffline(false);
  await expect.poll(forms).toHaveLength(arrived.length + 1);
  // The tab that sent it may still be clearing up.
  const isSent = async () => {
    await turnTo(page);
    return page.isHidden('#stored-reports');
  };
  await expect.poll(isSent, { timeout: 10_000 }).toBe(true);
  await expectOneMore(page);
  await turnTo(other);
  await other.waitForSelector('#stored-reports', { state: 'hidden' });
  // This counts requests rather than stored forms, so a second sending would show even if the
  // service had kept only one.
  expect(sent).toHaveLength(1);
  await other.close();
});

it('gives up an open diary only when its time has run out', async () => {
  const { page } = device;
  await page.click('#nextItem');
  await page.waitForSelector('section.PRTDIARY010');
  await page.check('section.screen input >> nth=1');
  const asked = page.waitForEvent('dialog');
  // The timer lets evaluate return before the reload brings up the dialog; a direct reload could
  // leave the call hanging.
  await page.evaluate(() => setTimeout(() => location.reload()));
  const question = await asked;
  expect(question.type()).toBe('beforeunload');
  // Dismissing a beforeunload question means staying, so the same screen and the chosen answer
  // must still be there.
  await question.dismiss();
  expect(await currentScreen(page)).toBe('PRTDIARY010');
  expect(await page.isChecked('section.screen input >> nth=1')).toBe(true);
  // Two hours later, at 20:00, the half-filled diary is gone: it is offered afresh, and no part of
  // it has been sent.
  await comeBack(page, `2026-03-0${day}T20:00:00-05:00`);
  expect(await offered(page)).toEqual(['PRTDIARY']);
  expect(await forms()).toEqual(arrived);
});

it('lets a key that comes after the session has run out open nothing and sign nothing', async () => {
  const { page } = device;
  const expectSignedOut = async () => {
    await page.waitForSelector('#login-view #password');
    expect(await page.$('#application section.screen')).toBeNull();
  };
  const signing = completeDiary(page, {
    ...calmDay,
    AFFIDAVIT: async () => {
      await page.check('section.screen input');
      // setSystemTime moves the clock without firing timers, so the key press reaches the old
      // screen before any timer could have cleared it away.
      await page.clock.setSystemTime(`2026-03-0${day}T20:00:00-05:00`);
      await page.focus('#nextItem');
      await page.keyboard.press('Enter');
      await expectSignedOut();
      // Throwing ends completeDiary here; otherwise it would go on to click a #nextItem that is no
      // longer there.
      throw new Error('signed out');
    },
  });
  await expect(signing).rejects.toThrow('signed out');
  await signIn(page, OWN_PASSWORD);
  await page.focus('#questionnairesList #PRTDIARY');
  await page.clock.setSystemTime(`2026-03-0${day}T21:30:00-05:00`);
  await page.keyboard.press('Enter');
  await expectSignedOut();
  expect(await forms()).toEqual(arrived);
});

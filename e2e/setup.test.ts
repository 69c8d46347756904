/*
 * Takes devices from empty to signed in while codes, service, storage or memory fail on the way.
 * Each test has a fresh device with its own service, so their order doesn't matter. Trouble is
 * caused either at the service, through service.control, or in the page, by replacing an IndexedDB
 * method that restores itself on its first call. In the first test, activate enters a code and
 * problem reads the complaint, so one device goes through failure after failure until it succeeds.
 */
import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { firstTry } from '../server/Study';
import { unlockCode } from '../src/core/session/digests';
import { settings } from '../src/settings';
import { type Device, openDevice } from './support/device';
import {
  completeDiary,
  firstSignIn,
  OWN_PASSWORD,
  openActivation,
  openDiary,
  setUp,
  signIn,
  training,
} from './support/patient';

let device: Device;
beforeEach(async () => {
  device = await openDevice();
});
afterEach(() => device.close());

/**
 * Resolves at once when there is no spinner, so it can also be called when nothing is going on.
 */
const idle = (page: Page) => page.waitForSelector('#spinner', { state: 'detached' });

async function activate(page: Page, code: string): Promise<void> {
  await page.fill('#setup-code', code);
  await page.click('#submit');
}

/** What the screen says is wrong. The code must still be there for the next try. */
async function problem(page: Page, code: string): Promise<string> {
  // The complaint may stand in the form's general error or beside the code field; the latter
  // counts only once it has text.
  const message = await page.waitForSelector('#form-error p, #setup-code-error:not(:empty)');
  await idle(page);
  expect(await page.inputValue('#setup-code')).toBe(code);
  return (await message.textContent()) ?? '';
}

it('a device gets set up in the end, whatever goes wrong before', async () => {
  const { page, service } = device;
  await openActivation(page);
  await activate(page, '11111111');
  expect(await problem(page, '11111111')).toBe('Invalid Setup Code');

  const faults = [
    ['/api/status', 'status', 'Server Unavailable'],
    ['/api/activations', 'status', 'Server Unavailable'],
    ['/api/activations', 'nonsense', 'Activation aborted due to missing data from the server.'],
  ];
  for (const [path, mode, text] of faults) {
    // times: 1 uses the fault up in a single request, so the next row meets only its own.
    await service.control({ fault: { path, mode, times: 1 } });
    await activate(page, firstTry.setupCode);
    expect(await problem(page, firstTry.setupCode)).toContain(text);
  }

  await page.evaluate(() => {
    const { put } = IDBObjectStore.prototype;
    IDBObjectStore.prototype.put = () => {
      // The first put restores the original and then fails, so the attempt after this one can
      // store its records.
      IDBObjectStore.prototype.put = put;
      throw new DOMException('full', 'QuotaExceededError');
    };
  });
  await activate(page, firstTry.setupCode);
  expect(await problem(page, firstTry.setupCode)).toContain('An error has occurred');

  // The device is activated, and the service never answers the first sync.
  await service.control({ fault: { path: '/OQAPI', mode: 'slow', delay: 1e6 } });
  await page.clock.install();
  // Set up before the code is sent, or the request could go out unnoticed.
  const sync = page.waitForRequest(/OQAPI/);
  await activate(page, firstTry.setupCode);
  await sync;
  // The clock is moved only after the request has gone out; moved earlier, the 31 seconds would
  // pass before the wait for an answer had begun.
  await page.clock.runFor(31_000);
  await page.waitForSelector('#time-zone');
  // Set-up must resume at the step it had reached, without asking for the code again.
  await page.reload();
  await page.waitForSelector('#time-zone');
  await page.click('#submit');
  await page.waitForSelector('#setup-view .lead');
  await page.reload();
  await signIn(page, firstTry.sitePassword, 'Site User');
  await page.waitForSelector('#dashboard-view .list-link');
});

it('practice needs no server, and goes on after a reload', async () => {
  const { page, service } = device;
  await service.control({ away: true });
  const asked: string[] = [];
  // Listening begins before the set-up, so a call to the service at any point from activation to
  // the last sign-in would be caught.
  page.on('request', (request) => {
    if (/\/(api|OQAPI)\//.test(request.url())) asked.push(request.url());
  });
  await setUp(page, settings.trainerSetupCode);
  await signIn(page, settings.trainerSiteUserPassword);
  await page.waitForSelector('#HHTrainingModule');
  // The transmission has to report success although the service is away, and asked must still be
  // empty at the end.
  await page.click('#transmit');
  await page.waitForSelector('text=Update Successful');
  await page.reload();
  await signIn(page, settings.trainerSiteUserPassword, 'Trainer Site User');
  await page.waitForSelector('#dashboard-view .list-link');
  expect(asked).toEqual([]);
});

it('a database that does not open is tried again, and nothing in it is lost', async () => {
  const { page } = device;
  await setUp(page);
  await firstSignIn(page);
  await page.addInitScript(() => {
    const { open } = IDBFactory.prototype;
    IDBFactory.prototype.open = () => {
      // Only the first open after the reload fails. #retry then reaches the real database, and the
      // participant's own password still working shows that her data is there.
      IDBFactory.prototype.open = open;
      throw new DOMException('broken', 'UnknownError');
    };
  });
  await page.reload();
  await page.waitForSelector('text=Local Storage Failure');
  await page.click('#retry');
  await signIn(page, OWN_PASSWORD);
  await page.waitForSelector('#HHTrainingModule');
});

it('whoever has forgotten the password gets in with the unlock code, and is signed out when idle', async () => {
  const { page } = device;
  await page.clock.install();
  await setUp(page);
  // The first two wrong passwords bring an error; the third leads to the screen that asks for the
  // unlock code.
  for (const text of ['#password-error:not(:empty)', '#password-error:not(:empty)', '#secret']) {
    await signIn(page, '0000');
    await page.waitForSelector(text);
    await idle(page);
  }
  const config = await page.evaluate(() => (globalThis as any).QV.StudyDesign.unlockCodeConfig);
  // The page gives its calendar day as text, which is read back as midnight in the test's own time
  // zone. The day thus stays the device's, even if the test machine's zone differs.
  const today = new Date(await page.evaluate(() => new Date().toDateString()));
  await page.fill('#secret', unlockCode(today, config));
  await page.click('#submit');
  await page.fill('#new-password', '12');
  await page.click('#submit');
  await page.waitForSelector('#new-password-hint.field-error:has-text("minimum of 4 digits")');
  await page.fill('#new-password', OWN_PASSWORD);
  await page.fill('#confirm-password', OWN_PASSWORD);
  await page.click('#submit');
  await page.waitForSelector('#HHTrainingModule');
  await idle(page);
  // An hour and a minute without input; the sign-in screen must come up by itself.
  await page.clock.fastForward('01:01:00');
  await page.waitForSelector('#login-view #password');
});

it('a device that has lost its key-value storage, and with it the key of its records, can be set up again', async () => {
  const { page, service } = device;
  await setUp(page);
  // This empties localStorage only. The IndexedDB records remain, so the second set-up meets old
  // data whose key is gone.
  await page.evaluate(() => localStorage.clear());
  await setUp(page);
  await firstSignIn(page);
  await openDiary(page, 'HHTrainingModule');
  await completeDiary(page, training);
  // A form that arrives shows that the new set-up works right through to sending. Polling allows
  // for a delivery that ends after the dashboard is back.
  await expect.poll(async () => (await service.received()).forms.length).toBe(1);
});

/*
 * Plays a member of the site staff who adds a user with a temporary password, and then that user's
 * first sign-in. On the way the form is refused for wrong entries, sent without a connection and
 * sent with an altered role. At the end the device's storage, the service's data, the console and
 * the requests are searched for the password. It is one long test on one device, and each step
 * starts from the screen that the step before has left.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { firstTry } from '../server/Study';
import { type Device, openDevice } from './support/device';
import { openDiary, setUp, signIn } from './support/patient';

let device: Device;
beforeAll(async () => {
  device = await openDevice();
  await setUp(device.page);
});
afterAll(() => device.close());

/**
 * The angle brackets have to show up as plain text: the wait for the name on the next screen would
 * fail if they were taken for a tag.
 */
const NAME = 'Ann O’Neil <b>';
const TEMPORARY = '73519264';

/** The field that has the focus, and what is said under it, once the screen was refused. */
async function refusal(page: Page): Promise<string[]> {
  await page.click('#nextItem');
  // Waits for the focus as well as the mark, because the next step reads whichever element has the
  // focus.
  await page.waitForSelector('section.screen [aria-invalid=true]:focus');
  return page.$eval(':focus', ({ id }) => [
    id,
    document.getElementById(id)!.closest('.widget')!.querySelector('[role=alert]')!.textContent!,
  ]);
}

async function describeUser(page: Page): Promise<void> {
  await page.fill('#ADD_USER_W_1_input', NAME);
  // The password fields open only after the role is chosen, so the role comes first and the
  // selectors below wait for ":enabled".
  expect(await page.isDisabled('#ADD_USER_W_4_input')).toBe(true);
  await page.selectOption('#ADD_USER_W_2', 'site');
  await page.fill('#ADD_USER_W_4_input:enabled', TEMPORARY);
  await page.fill('#ADD_USER_W_5_input:enabled', TEMPORARY);
  await page.selectOption('#ADD_USER_W_3', 'en-US');
}

/**
 * Draws one stroke, from 20 pixels inside the box's top left corner to a point 100 further right
 * and 50 further down. The steps produce moves in between, as a real hand would.
 */
async function sign(page: Page): Promise<void> {
  const { x, y } = (await page.locator('.signature-box').boundingBox())!;
  await page.mouse.move(x + 20, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + 120, y + 70, { steps: 5 });
  await page.mouse.up();
}

const pretendRole = (page: Page, role: string) =>
  page.evaluate((id) => {
    // Sets the answer in the running app's data, since the signature screen no longer offers the
    // field for the role.
    const [answer] = (globalThis as any).QV.Data.Questionnaire.queryAnswersByID('ADD_USER_ROLE');
    answer.set({ response: JSON.stringify({ role: id }) });
  }, role);

/** All that the device holds: as it is stored, and as the app reads it where it is encrypted. */
const stored = (page: Page): Promise<string> =>
  page.evaluate(async () => {
    // Playwright sends this function to the page as text, so its helpers have to be defined inside
    // it.
    const open = (name: string) =>
      new Promise<IDBDatabase>((resolve, reject) => {
        // Without a version number the database opens as it is, and no upgrade is set off.
        const request = indexedDB.open(name);
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const all = (database: IDBDatabase, store: string) =>
      new Promise((resolve, reject) => {
        const request = database.transaction(store).objectStore(store).getAll();
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const found: unknown[] = [{ ...localStorage }, { ...sessionStorage }];
    for (const { name } of await indexedDB.databases()) {
      const database = await open(name!);
      for (const store of database.objectStoreNames) found.push(await all(database, store));
      // A connection left open could block the app if it later upgrades or deletes the database.
      database.close();
    }
    for (const Collection of Object.values<any>((globalThis as any).QV.Collection)) {
      if (Collection.fetchCollection) found.push((await Collection.fetchCollection()).toJSON());
    }
    return JSON.stringify(found);
  });

it('lets site staff add a user, whose temporary password nobody keeps', async () => {
  const { page, context, service } = device;
  const printed: string[] = [];
  // Both listeners are in place before the sign-in, so that whatever the page prints or sends from
  // there on is searched too.
  page.on('console', (message) => printed.push(message.text()));
  const sent: string[] = [];
  page.on('request', (request) => sent.push(request.postData() ?? ''));

  await signIn(page, firstTry.sitePassword, 'Site User');
  await openDiary(page, 'New_User');
  await describeUser(page);
  // The name of the user who is signed in is already taken.
  await page.fill('#ADD_USER_W_1_input', 'Site User');
  expect(await refusal(page)).toEqual(['ADD_USER_W_1_input', 'User Already Exists']);
  await page.fill('#ADD_USER_W_1_input', NAME);
  // Differs from the temporary password in its last digit only.
  await page.fill('#ADD_USER_W_5_input', '73519265');
  expect(await refusal(page)).toEqual([
    'ADD_USER_W_5_input',
    'The password confirmation does not match the password',
  ]);
  await page.fill('#ADD_USER_W_5_input', TEMPORARY);
  await page.click('#nextItem');
  await page.waitForSelector(`.new-user:has-text("${NAME}"):has-text("${TEMPORARY}")`);
  await page.waitForSelector('.page-title:focus');
  await page.click('#nextItem');
  await page.waitForSelector('.signature-box');

  // Sending needs the service, so the signed form has to stop here with a message and lose
  // nothing.
  await context.setOffline(true);
  await sign(page);
  await page.click('#nextItem');
  await page.waitForSelector('text=An Internet connection is required');
  await page.click('#prevItem');
  await page.waitForSelector('.new-user');
  await page.click('#prevItem');
  await page.waitForSelector('#ADD_USER_W_5_input:enabled');
  // Two steps back, the entries are still there. The values come in the order of the fields on the
  // screen, with the language before the two passwords.
  expect(
    await page.$$eval('section.screen :is(input, select)', (fields) =>
      fields.map((field) => (field as any).value),
    ),
  ).toEqual([NAME, 'site', 'en-US', TEMPORARY, TEMPORARY]);
  await context.setOffline(false);

  await page.click('#nextItem');
  await page.waitForSelector('.new-user');
  await page.click('#nextItem');
  await page.waitForSelector('.signature-box');
  await sign(page);
  // The form was filled in with the role "site"; another one slipped in just before sending must
  // not create the user.
  await pretendRole(page, 'admin');
  await page.click('#nextItem');
  await page.waitForSelector('.notyf__toast');
  // The button is enabled again once the refused attempt is over. Asking the service earlier could
  // find the user missing merely because nothing had arrived yet.
  await page.waitForSelector('#New_User #nextItem:enabled');
  expect((await service.received()).users.map(({ username }: any) => username)).not.toContain(NAME);
  await pretendRole(page, 'site');
  await page.click('#nextItem');
  await page.waitForSelector('#dashboard-view');

  // The dashboard may appear before the service has the user, hence the polling.
  await expect
    .poll(async () => (await service.received()).users.map(({ username }: any) => username))
    .toContain(NAME);
  const everything = [await stored(page), JSON.stringify(await service.received()), ...printed, ...sent];
  // Finding the name proves that the search reaches the new user's record. Without that, not
  // finding the password would say nothing.
  expect(everything[0]).toContain(NAME);
  expect(everything.filter((text) => text.includes(TEMPORARY))).toEqual([]);
  expect((await service.received()).forms).toEqual([]);

  await page.click('#logout');
  await page.click('#modal #ok');
  await page.waitForSelector('#login-view');
  // The temporary password still opens the account, but leads to the choice of a new one before
  // the dashboard.
  await signIn(page, TEMPORARY, NAME);
  await page.fill('#new-password', '2580');
  await page.fill('#confirm-password', '2580');
  await page.click('#submit');
  await page.waitForSelector('#dashboard-view');
});

/*
 * Checks what a device fetches from the back end and what it hands over, by preparing the
 * service's answers, driving the app in a browser and then reading the app's own collections
 * inside the page or what the service has received. Each test gets a new device, because the tests
 * empty its collections, hold up its requests or change its users. Prepared answers and request
 * handlers are put in place before the step that makes the app ask.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { type Device, openDevice } from './support/device';
import {
  completeDiary,
  firstSignIn,
  OWN_PASSWORD,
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
 * Given as the answer to the full sync or to the site rollout sync; the tests then look for its
 * ID, "one", in storage and in forms.
 */
const amendments = `<CustomSync updateNeeded="1"><Amendments>
  <Amendment KrDom="DOM.1001" ID="one" lookupID="1" updateDT="2024-01-01T00:00:00Z"/></Amendments></CustomSync>`;

const storedAmendments = () =>
  device.page.evaluate(async () =>
    (await (globalThis as any).QV.Collection.Amendments.fetchCollection()).pluck('ID'),
  );
const fullSyncs = async () =>
  (await device.service.received()).procedureCalls.filter(
    ({ StoredProc }: any) => StoredProc === 'Tev_MVXFullSyncSQLV1',
  ).length;

it('what the back end holds for a device is asked for once and is still there after a reload', async () => {
  const { page, service } = device;
  await service.control({ procedures: { Tev_MVXFullSyncSQLV1: amendments } });
  await setUp(page);
  await firstSignIn(page);
  await page.reload();
  await page.waitForSelector('#login-view #password');
  await signIn(page, OWN_PASSWORD);
  await page.waitForSelector('#dashboard-view');
  expect(await storedAmendments()).toEqual(['one']);
  expect(await fullSyncs()).toBe(1);
});

it.each([
  ['at its start', 0],
  ['and lists them when they come late', 7000],
])('a device that has lost its participant and users fetches them %s', async (_when, delay) => {
  const { page, service } = device;
  await setUp(page);
  const people = await page.evaluate(async () => {
    const { Subjects, Users } = (globalThis as any).QV.Collection;
    const asXml = async (name: string, Stored: any) => {
      // createElementNS keeps the capitals, which createElement in an HTML page would lower.
      // "Subjects" names the list's element and, without its last letter, "Subject" that of each
      // record.
      const element = document.createElementNS(null, name);
      for (const record of await Stored.fetchCollection()) {
        const child = element.appendChild(document.createElementNS(null, name.slice(0, -1)));
        for (const [field, value] of Object.entries(record.attributes))
          child.setAttribute(field, String(value));
      }
      // Emptied only after its records are in the XML, for that copy is what the service gives
      // back later.
      await new Stored().clear();
      return new XMLSerializer().serializeToString(element);
    };
    return (await asXml('Subjects', Subjects)) + (await asXml('Users', Users));
  });
  await service.control({ procedures: { Tev_MVXFullSyncSQLV1: `<CustomSync>${people}</CustomSync>` } });
  // Set before the reload, so that the requests of the start itself are held up; with 7000 each
  // waits seven seconds.
  await page.route(/\/(api|OQAPI)\//, async (route) => {
    if (delay) await new Promise((resolve) => setTimeout(resolve, delay));
    await route.continue();
  });
  await page.reload();
  await page.waitForSelector('#user option', { state: 'attached' });
  await firstSignIn(page);
  await openDiary(page, 'HHTrainingModule');
});

it('a device that has lost them asks a service that never answers for a few seconds only', async () => {
  const { page } = device;
  await setUp(page);
  await page.evaluate(async () => {
    const { Subjects, Users } = (globalThis as any).QV.Collection;
    await Promise.all([new Subjects().clear(), new Users().clear()]);
  });
  // A handler that neither continues nor answers leaves the request hanging, unlike a refused
  // connection, which would fail at once.
  await page.route(/\/(api|OQAPI)\//, () => {});
  await page.reload();
  await page.waitForSelector('#sync-button', { timeout: 10_000 });
});

it("a site's amendments are acknowledged and named by each completed form", async () => {
  const { page, service } = device;
  await service.control({ procedures: { Tev_SiteRolloutSyncSQLV1: amendments } });
  await setUp(page);
  await page.evaluate(() => {
    // This switch lives in the page's memory and would be lost in a reload, so the sync is started
    // with the button on the same page.
    (globalThis as any).QV.StudyDesign.siteRolloutConfig.enable = true;
    localStorage.setItem('Pellomar_mode', 'device');
  });
  await page.click('#sync-button');
  await page.waitForSelector('text=Update Successful');
  await page.waitForSelector('.busy', { state: 'hidden' });
  expect(await storedAmendments()).toEqual(['one']);
  await firstSignIn(page);
  await openDiary(page, 'HHTrainingModule');
  await completeDiary(page, training);
  const form = async (SU: string) =>
    (await service.received()).forms.find((item: any) => item.form.SU === SU);
  // The form completed last is the one waited for; the DUA form is then read without a wait of its
  // own.
  await expect.poll(() => form('HHTrainingModule')).toBeDefined();
  expect((await form('DUA')).answers.map(({ response }: any) => response)).toContain('one');
  const flag = (await form('HHTrainingModule')).answers.find(
    ({ OQ_Alias }: any) => OQ_Alias === 'AFS.1.AMNDDC1L',
  );
  expect(flag.response).toBe('one');
});

it('whom a sync has deactivated may finish the open diary, which arrives, and is signed out then', async () => {
  const { page, service } = device;
  await setUp(page);
  // Listening starts before the sign-in, as a request sent earlier than that would be missed. Its
  // authorization is used below to speak to the service as this device.
  const syncing = page.waitForRequest('**/api/users');
  await firstSignIn(page);
  // The change of the temporary password has to reach the service first, or the record copied
  // below could be the one from before it.
  await expect.poll(async () => (await service.received()).users[1].temporaryPassword).toBe(false);
  await openDiary(page, 'HHTrainingModule');
  const syncUsers = async (changed: object[]) => {
    const { authorization } = (await syncing).headers();
    const body = JSON.stringify({ users: changed });
    const response = await fetch(`${service.url}/api/users`, {
      method: 'POST',
      headers: { authorization },
      body,
    });
    return (await response.json()).users;
  };
  const participant = (await syncUsers([])).find(({ role }: any) => role === 'subject');
  // One more than the stored "updated" marks this copy as the newer record; all else in it stays
  // as the service gave it.
  await syncUsers([{ ...participant, active: 0, updated: participant.updated + 1 }]);
  await page.evaluate(() => new (globalThis as any).QV.Collection.Users().syncUsers());
  await completeDiary(page, training, '#login-view');
  await page.waitForSelector('text=Your use of Corvane for this study has ended');
  expect(
    await page.$$eval('#user option', (options) => options.map(({ textContent }) => textContent)),
  ).toEqual(['Site User']);
  await expect.poll(async () => (await service.received()).forms.length).toBe(1);
});

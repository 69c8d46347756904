/*
 * Runs the study against a test service and checks what survives when syncs, forms, users and
 * passwords cross each other. One service serves the whole file; it and the device's database are
 * emptied before each test. A test scripts answers and faults through service.control, which has
 * to happen before the step that sends the request, and then sets up the device, opens the
 * dashboard or transmits. Results are read from both ends: what the device has stored, whether it
 * still marks a sync as due, and what reached the service.
 */
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import '@/wrapperjs';
import { takeAssets } from '@/core/assets';
import '@/core';
import { Banner, NotifyView } from '@/core/messages';
import { openQuestionnaire } from '@/core/questionnaire';
import { fireTrigger } from '@/core/rules';
import {
  activate,
  addUser,
  CurrentSubject,
  changePassword,
  checkPassword,
  finishActivation,
  security,
} from '@/core/session';
import { Answer, Dashboard, dataAccess, Subjects, saveForm, Transmissions, Users } from '@/core/storage';
import type { User } from '@/core/storage/models/User';
import { dynamicText } from '@/core/text';
import { transmitAll } from '@/core/transmit';
import { countUnsent, sendForms } from '@/core/views/sendForms';
import { firstTry } from '../../../server/Study';
import { startService } from '../../../server/testService';
import { assets } from '.';

let service: Awaited<ReturnType<typeof startService>>;

const FULL = 'Tev_MVXFullSyncSQLV1';
const ROLLOUT = 'Tev_SiteRolloutSyncSQLV1';
/**
 * The id also gives the day of the update: amendment('2') has the lookupID L2 and the date
 * 2024-01-02.
 */
const amendment = (id: string, more = '') =>
  `<Amendment KrDom="DOM.1001" ID="${id}" lookupID="L${id}" updateDT="2024-01-0${id}T00:00:00Z" ${more}/>`;
const history = `<CustomSync updateNeeded="1"><Amendments>${amendment('1')}${amendment('2')}</Amendments></CustomSync>`;

const answer = (xml: string, procedure = FULL) => service.control({ procedures: { [procedure]: xml } });
/**
 * Spoils one request on the sync path. The given fault is spread last, so it can replace the path
 * or the number of times.
 */
const breakSync = (fault: object) => service.control({ fault: { times: 1, path: '/OQAPI/', ...fault } });
const calls = async (procedure = FULL) =>
  (await service.received()).procedureCalls.filter(({ StoredProc }: any) => StoredProc === procedure);
const storedIds = async () => (await QV.Collection.Amendments.fetchCollection()).pluck('ID');
/**
 * The app's own mark that a full sync is still owed. Some tests set it by hand to make the
 * dashboard ask.
 */
const isDue = () => localStorage.getItem('NeedToSync_getFullSyncData') === 'true';
const setUp = () => activate(firstTry.setupCode, 'dev');
/**
 * Fails once only: the first amendment to be converted throws, and later ones go through the real
 * method.
 */
const refuseAmendment = () =>
  vi.spyOn(QV.Model.Amendment.prototype, 'toStored').mockImplementationOnce(() => {
    throw new Error('incomplete');
  });
/**
 * Hands an answer straight to the rules that take it in, with no request to the service.
 */
const receive = (content: string) =>
  fireTrigger('CUSTOMDATASYNC:Received/getFullSyncData', {
    input: `<r>${content}</r>`,
    webServiceFunction: 'getFullSyncData',
  });
/** The user as a sync brings her, without the device's own id. */
function inXml(user: User): string {
  const { id, ...fields } = user.toJSON();
  return `<User ${Object.entries(fields)
    .map(([name, value]) => `${name}="${value}"`)
    .join(' ')}/>`;
}
const openDashboard = () => fireTrigger('DASHBOARD:Open');

/**
 * Saves a form directly, without opening the diary, so that a test can place its completion at an
 * exact moment.
 */
const completeForm = () =>
  saveForm({
    dashboard: new Dashboard({
      sig_id: 'SA.1',
      questionnaire_id: 'PRTDIARY',
      started: '2024-03-05T10:00:00Z',
    }),
    answers: [new Answer({ question_id: 'Q1', response: '5' })],
  });
/**
 * One pair for each form that reached the service, so [['SA.1', '5']] means that it came exactly
 * once and with its answer.
 */
const arrived = async () =>
  (await service.received()).forms.map(({ formId, answers }: any) => [formId, answers[0]?.response]);

beforeAll(async () => {
  service = await startService();
  // The assets come first, as they bring the environments, of which dev is then pointed at the
  // test service.
  takeAssets(assets as any);
  const dev = QV.StudyDesign.environments.find(({ id }) => id === 'dev')!;
  Object.assign(dev, { url: service.url, backend: 'tessivo' });
});
afterAll(() => service.stop());

beforeEach(async () => {
  await dataAccess.wipe();
  CurrentSubject.clearSubject();
  await service.control({ reset: true });
  // Tests change both of these settings, so each test starts from the same values again.
  QV.StudyDesign.siteRolloutConfig.enable = false;
  QV.StudyDesign.transmissionTimeout = 300;
  // Keeps messages off the screen, and lets tests ask which of the two the user would have seen.
  vi.spyOn(Banner, 'show').mockReturnValue(undefined as any);
  vi.spyOn(NotifyView.prototype, 'show').mockResolvedValue();
});
afterEach(() => vi.restoreAllMocks());

describe('the history of a participant', () => {
  it('is asked for once, when the device is set up', async () => {
    // getTimezoneOffset counts the minutes that local time is behind UTC, so -120 means two hours
    // ahead: 7_200_000 milliseconds in the call.
    vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(-120);
    await answer(history);
    await setUp();
    await openDashboard();
    // Set-up has already asked, so a call made by the dashboard would turn up in `others`.
    const [{ Params }, ...others] = await calls();
    expect(others).toEqual([]);
    expect(Params).toEqual([
      'PT.1001.001',
      localStorage.getItem('Pellomar_deviceId'),
      expect.stringMatching(/^\d{4}-\d\d-\d\dT/),
      7_200_000,
    ]);
    expect(await storedIds()).toEqual(['1', '2']);
    expect((await Transmissions.fetchCollection()).length).toBe(0);
  });

  it.each([
    ['the connection breaks before the request', () => breakSync({ mode: 'cutBefore' })],
    ['the answer is lost', () => breakSync({ mode: 'cutAfter' })],
    ['the service fails', () => breakSync({ mode: 'status', status: 500 })],
    ["a network's own page answers", () => breakSync({ mode: 'nonsense' })],
    [
      'the service takes too long',
      () => {
        // The usual 300 would outlast the delay, so the limit is lowered for this row.
        QV.StudyDesign.transmissionTimeout = 0.2;
        return breakSync({ mode: 'slow', delay: 500 });
      },
    ],
    ['half of the answer arrives', () => answer(history.slice(0, 150))],
    [
      'a record is not saved',
      () => {
        refuseAmendment();
      },
    ],
    [
      'a collection is not replaced',
      () => {
        // Only the first replacement fails, so the retry from the dashboard meets the real method.
        const replaced = vi.spyOn(QV.Collection.Amendments.prototype, 'replaceStored');
        replaced.mockRejectedValueOnce(new Error('locked'));
      },
    ],
  ])('is asked for again when %s', async (_case, fail) => {
    const log = vi.spyOn(console, 'error');
    await answer(history);
    await fail();
    await setUp();
    // setUp has resolved in spite of the failure: the device is set up, and the sync is only
    // marked as owed.
    expect(isDue()).toBe(true);
    expect(log).toHaveBeenCalled();
    // Needed for the row with half an answer, which would otherwise be served again. The other
    // faults are made to strike once.
    await answer(history);
    await openDashboard();
    // The order is left open, since a failed first try may already have stored some of the
    // records.
    expect((await storedIds()).sort()).toEqual(['1', '2']);
    expect(isDue()).toBe(false);
  });

  it('arrives also when the app was closed in the middle of it', async () => {
    await setUp();
    await answer(history);
    // Recreates what a closed app leaves behind: the mark of an unfinished set-up, and the sync
    // still in the queue.
    localStorage.setItem('Pellomar_setupUnfinished', 'true');
    const params = JSON.stringify({ webServiceFunction: 'getFullSyncData', activation: true });
    await new QV.Model.Transmission({ method: 'customSyncData', params }).save();
    // Run together on purpose, as both may reach for the same queued sync. Neither may lose it or
    // leave it in the queue.
    await Promise.all([finishActivation(), transmitAll()]);
    expect(await transmitAll()).toBe(0);
    expect(await storedIds()).toEqual(['1', '2']);
  });
});

describe('an update from the toolbox', () => {
  beforeEach(async () => {
    await setUp();
    await answer(history);
  });

  it('syncs at once when nothing waits', async () => {
    await sendForms('TOOLBOX:Transmit', undefined);
    expect(await storedIds()).toEqual(['1', '2']);
    expect(Banner.show).toHaveBeenCalled();
  });

  it('says so when the sync failed, and the dashboard makes up for it', async () => {
    await breakSync({ mode: 'status', path: '/OQAPI/GetDataClin' });
    await sendForms('TOOLBOX:Transmit', undefined);
    // A failed sync has to show in the dialog; the banner is kept for an update that worked.
    expect(Banner.show).not.toHaveBeenCalled();
    expect(NotifyView.prototype.show).toHaveBeenCalledOnce();
    await openDashboard();
    expect(await storedIds()).toEqual(['1', '2']);
  });

  it('sends what waits first, and the dashboard syncs once all of it has left', async () => {
    await completeForm();
    // The form is refused once, so it still waits when the dashboard opens.
    await service.control({ fault: { mode: 'status', path: '/api/forms', times: 1 } });
    await sendForms('TOOLBOX:Transmit', undefined);
    await openDashboard();
    // The dashboard was opened, yet it didn't sync: the form would have been overtaken by the
    // answer.
    expect([await arrived(), isDue(), await storedIds()]).toEqual([[], true, []]);
    await sendForms('TOOLBOX:Transmit', undefined);
    // The second try delivers the form but leaves the sync due; the next opening of the dashboard
    // makes it.
    expect([await arrived(), isDue(), await storedIds()]).toEqual([[['SA.1', '5']], true, []]);
    await openDashboard();
    expect([isDue(), await storedIds()]).toEqual([false, ['1', '2']]);
  });

  it('neither syncs nor marks a sync as due while the service is away', async () => {
    await completeForm();
    await service.control({ away: true });
    await sendForms('TOOLBOX:Transmit', undefined);
    // Unlike a refusal by a service that answers, an unreachable one leaves no sync marked as due.
    expect(isDue()).toBe(false);
    await service.control({ away: false });
    await transmitAll();
    expect(await arrived()).toEqual([['SA.1', '5']]);
  });
});

// Tries the collections that make up a waiting form, both by name and nested in another one, then
// a participant or a user that would take the place of the device's own.
it.each([
  '<Transmissions/>',
  '<Dashboards/>',
  '<Answers/>',
  '<Amendments><Transmission id="1" method="none"/></Amendments>',
  '<Amendments><Dashboard id="1" sig_id="other"/></Amendments>',
  '<Amendments><Answer id="1" response="other"/></Amendments>',
  '<Subjects><Subject phase="none"/></Subjects>',
  '<Subjects><Subject phase="200"/></Subjects>',
  '<Users><User username="Eve" active="1"/></Users>',
])('no answer takes away a form that waits, nor the participant and the users: %s', async (content) => {
  await setUp();
  await completeForm();
  await receive(content);
  // An answer that isn't taken in leaves the sync due, so it will be asked for again.
  expect(isDue()).toBe(true);
  expect(await transmitAll()).toBe(0);
  expect(await arrived()).toEqual([['SA.1', '5']]);
  // Two is the number of users after set-up, so none was lost and the one in the answer wasn't
  // added.
  expect([(await Subjects.fetchCollection()).pluck('krpt'), await dataAccess.count('User')]).toEqual([
    ['PT.1001.001'],
    2,
  ]);
});

it('no diary opens without a participant to whom it belongs', async () => {
  // The device was wiped before the test and is not set up here, so there is no participant.
  await expect(openQuestionnaire('PRTDIARY')).rejects.toThrow('participant');
});

it('a sync that breaks off while it is stored leaves all that was there', async () => {
  await answer(history);
  await setUp();
  // The real put is kept before the spy covers it. The spy aborts the transaction at the first
  // amendment, after which the real put fails too, as it would in a transaction that broke off.
  const { put } = IDBObjectStore.prototype;
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, record: any) {
    if (record.lookupID && this.name === 'Amendment') this.transaction.abort();
    return put.call(this, record);
  });
  await receive(`<Amendments>${amendment('3')}${amendment('4')}</Amendments>`);
  // 1 and 2 are from set-up. Had the old records been removed in a transaction of their own, the
  // list would be empty now.
  expect([await storedIds(), isDue()]).toEqual([['1', '2'], true]);
});

it('a form with an unreadable answer is kept whole, and holds up neither syncs nor updates', async () => {
  await setUp();
  await completeForm();
  const [stored] = (await dataAccess.store.all('Answer')).records;
  // Written past the model, so that the response can't be read back. The intact record stays in
  // `stored` for the end of the test.
  await dataAccess.store.save('Answer', { ...stored, response: 'sealed otherwise' });
  const log = vi.spyOn(console, 'error');
  // The empty Answers element must not clear the damaged answer, and the damaged form must not
  // keep the amendment from being stored.
  await answer(`<r><Answers/><Amendments>${amendment('1')}</Amendments></r>`);
  await transmitAll();
  await sendForms('TOOLBOX:Transmit', undefined);
  expect(Banner.show).toHaveBeenCalledOnce();
  expect([await storedIds(), isDue()]).toEqual([['1'], false]);
  // Nothing was sent in part: no form arrived, and one still counts as unsent.
  expect([await arrived(), await countUnsent()]).toEqual([[], 1]);
  const lines = log.mock.calls.filter(([line]) => line.includes(`Answer ${stored.id} can't be read`));
  // Both transmitAll and sendForms met the damaged answer, but it is reported once.
  expect(lines).toHaveLength(1);

  // With the readable answer back in place, the form leaves as if nothing had happened.
  await dataAccess.store.save('Answer', stored);
  await transmitAll();
  expect(await arrived()).toEqual([['SA.1', '5']]);
});

it('a new site from a sync is the one that new users belong to, and that forms name', async () => {
  await setUp();
  await receive('<Sites><Site site_id="DOM.2002" krdom="DOM.2002" siteCode="2002"/></Sites>');
  const user = await addUser({ username: 'Ann', role: 'site', language: 'en-US', temporaryPassword: '1234' });
  // The user belongs to the site from the answer, not to the one the device was set up with.
  expect(user.get('syncValue')).toBe('DOM.2002');
  expect(await dynamicText.valueOf('getSiteCodeForSubject')).toBe('2002');
});

it('an answer that knows nothing of a form completed since the request changes nothing, and is asked for anew', async () => {
  await setUp();
  await answer('<r><Subjects><Subject krpt="PT.1001.001" phase="999"/></Subjects></r>');
  // Set-up has already made its sync, so without this mark the dashboard wouldn't ask again.
  localStorage.setItem('NeedToSync_getFullSyncData', 'true');
  const before = (await calls()).length;
  await service.control({ fault: { mode: 'slow', delay: 300, path: '/OQAPI/' } });
  const opening = openDashboard();
  // Waits until the service has the request, so that the form is completed after the question and
  // before the delayed answer.
  await vi.waitFor(async () => expect(await calls()).toHaveLength(before + 1));
  await completeForm();
  await opening;
  // 100 is the phase from before. The 999 in the answer isn't applied, as the service gave it
  // without knowing of the form.
  expect([(await Subjects.fetchCollection()).pluck('phase'), isDue()]).toEqual([[100], true]);
});

it('a password that is changed while an answer with the users is on its way stays', async () => {
  await setUp();
  const [user] = (await Users.fetchCollection()).where({ role: 'subject' });
  // The answer holds the user as she is now, so it will carry the old password once she has
  // changed it.
  await answer(`<r><Users>${inXml(user)}</Users></r>`);
  localStorage.setItem('NeedToSync_getFullSyncData', 'true');
  const before = (await calls()).length;
  await breakSync({ mode: 'slow', delay: 300 });
  const opening = openDashboard();
  await vi.waitFor(async () => expect(await calls()).toHaveLength(before + 1));
  await changePassword(user, '8642');
  await opening;
  const [stored] = (await Users.fetchCollection()).where({ role: 'subject' });
  // The new password holds, and the sync stays due because its users were already out of date.
  expect([checkPassword('8642', stored), isDue()]).toEqual([true, true]);
});

it('a password that is changed while an answer with the users is stored stays', async () => {
  await setUp();
  const [user] = (await Users.fetchCollection()).where({ role: 'subject' });
  await answer(`<r><Users>${inXml(user)}</Users></r>`);
  localStorage.setItem('NeedToSync_getFullSyncData', 'true');
  const { replaceStored } = Users.prototype;
  let changing: Promise<void> | undefined;
  // Starts the change in the middle of the replacement and gives it 50 milliseconds to get in
  // between. It isn't awaited here, because it may itself have to wait for the replacement to end.
  vi.spyOn(Users.prototype, 'replaceStored').mockImplementationOnce(async function (this: Users, ...given) {
    changing = changePassword(user, '8642');
    await new Promise((resolve) => setTimeout(resolve, 50));
    return replaceStored.apply(this, given);
  });
  await openDashboard();
  // Shows that the replacement ran at all; otherwise the two would never have crossed, and the
  // test would prove nothing.
  expect(changing).toBeDefined();
  await changing;
  const [stored] = (await Users.fetchCollection()).where({ role: 'subject' });
  expect(checkPassword('8642', stored)).toBe(true);
  await transmitAll();
});

it('a sync left over from a closed page undoes no change that waits to be sent', async () => {
  await setUp();
  await answer('<r><Users><User username="Eve" active="1" password="x"/></Users></r>');
  const params = JSON.stringify({ webServiceFunction: 'getFullSyncData' });
  await new QV.Model.Transmission({ method: 'customSyncData', params }).save();
  // Being offline keeps the new user in the queue, behind the older sync. Taken in plain order,
  // that sync would come first and replace the users before she was sent.
  const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await addUser({ username: 'Ann', role: 'site', language: 'en-US', temporaryPassword: '1234' });
  connection.mockRestore();
  await transmitAll();
  expect((await service.received()).users.map(({ username }: any) => username)).toContain('Ann');
});

it('a sync left over from a closed page waits while the service refuses a change', async () => {
  await setUp();
  const [user] = (await Users.fetchCollection()).where({ role: 'subject' });
  await answer(`<r><Users>${inXml(user)}</Users></r>`);
  const params = JSON.stringify({ webServiceFunction: 'getFullSyncData' });
  await new QV.Model.Transmission({ method: 'customSyncData', params }).save();
  const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await changePassword(user, '8642');
  connection.mockRestore();
  await service.control({ fault: { mode: 'status', times: 1, path: '/api/users' } });
  // The change was refused and the sync waits behind it, so two entries remain. The next run
  // empties the queue.
  expect(await transmitAll()).toBe(2);
  const [stored] = (await Users.fetchCollection()).where({ role: 'subject' });
  expect(checkPassword('8642', stored)).toBe(true);
  expect(await transmitAll()).toBe(0);
});

it('a sync that replaces participant and users leaves one of each, also for whoever is signed in', async () => {
  await setUp();
  // Keeps the object that the app already uses, to see whether it follows the sync.
  const subject = (await CurrentSubject.getSubject())!;
  const [user] = (await Users.fetchCollection()).where({ role: 'subject' });
  await security.login(user, firstTry.participantPassword);
  await fireTrigger('CUSTOMDATASYNC:Received/getFullSyncData', {
    input: `<r><Subjects><Subject krpt="PT.1001.001" phase="999"/></Subjects>
      <Users>${inXml(user)}</Users></r>`,
    webServiceFunction: 'getFullSyncData',
  });
  expect(subject.get('phase')).toBe(999);
  // The old object has to save over the replaced record. If it still pointed at a record that is
  // gone, a second participant would appear, and the phases below would be two.
  await subject.save();
  await changePassword(user, '8642');
  expect((await Subjects.fetchCollection()).pluck('phase')).toEqual([999]);
  const [stored, ...others] = await Users.fetchCollection();
  expect([checkPassword('8642', stored), others]).toEqual([true, []]);
  security.logout();
});

it('a form that is completed while old ones are cleared away stays', async () => {
  await setUp();
  // An answer that belongs to no waiting form, so the empty Answers element may clear it away.
  await new Answer({ response: 'old' }).save();
  const { fetchCollection } = Transmissions;
  // Completes the form just after the queue was read, so that the clearing works from a queue that
  // doesn't know of it.
  vi.spyOn(Transmissions, 'fetchCollection').mockImplementationOnce(async () => {
    const queue = await fetchCollection.call(Transmissions);
    await completeForm();
    return queue as any;
  });
  await fireTrigger('CUSTOMDATASYNC:Received/getFullSyncData', {
    input: '<r><Answers/></r>',
    webServiceFunction: 'getFullSyncData',
  });
  await transmitAll();
  expect(await arrived()).toEqual([['SA.1', '5']]);
  // Both are gone for different reasons: the old answer was cleared away, the new one left with
  // its form.
  expect((await QV.Collection.Answers.fetchCollection()).length).toBe(0);
});

describe('with site roll-out switched on', () => {
  beforeEach(async () => {
    QV.StudyDesign.siteRolloutConfig.enable = true;
    localStorage.setItem('isWrapped', 'android');
    await answer(history, ROLLOUT);
  });

  it('every participant acknowledges the amendments of the site, once', async () => {
    await setUp();
    expect(await storedIds()).toEqual(['1', '2']);
    // Two events at once must still lead to a single acknowledgement; a second one would land in
    // `others`.
    await Promise.all([openDashboard(), fireTrigger('DASHBOARD:Rendered')]);
    const [{ form, answers }, ...others] = (await service.received()).forms;
    expect(others).toEqual([]);
    expect(form).toMatchObject({ SU: 'DUA', krpt: 'PT.1001.001' });
    // Three items for each of the two amendments, counted from 1, so from DUA.1.AMNDID1N to
    // DUA.2.SUBMIT1S, followed by two for the form as a whole.
    expect(answers.map(({ OQ_Alias }: any) => OQ_Alias)).toEqual([
      ...[1, 2].flatMap((n) => ['AMNDID1N', 'AMNDDC1L', 'SUBMIT1S'].map((item) => `DUA.${n}.${item}`)),
      'CustomAffidavit',
      'Protocol.0.Protocol',
    ]);
    expect((await QV.Collection.PendingDUAs.fetchCollection()).length).toBe(0);
  });

  it.each([
    ['stay while the entry of the site is damaged', '{"krdom":', ['1', '2']],
    ['go when there is no entry of the site', '', []],
  ])('the amendments %s', async (_case, entry, left) => {
    await setUp();
    // The first entry is JSON that breaks off. It must not be taken for a missing one, for which
    // the amendments are removed.
    localStorage.setItem('Pellomar_site', entry);
    await fireTrigger('LOGIN:Sync');
    expect(await storedIds()).toEqual(left);
  });

  it('asks for all amendments again when not all could be stored', async () => {
    refuseAmendment();
    await setUp();
    // The failure of the first amendment doesn't hold up the second, which is stored alone.
    expect(await storedIds()).toEqual(['2']);
    await fireTrigger('LOGIN:Sync');
    await fireTrigger('LOGIN:Sync');
    expect((await storedIds()).sort()).toEqual(['1', '2']);
    // The sixth parameter is the date from which amendments are wanted, and null asks for all. It
    // stays null in the second call because one was missing, and only then moves on to the date of
    // amendment 2.
    expect((await calls(ROLLOUT)).map(({ Params }: any) => Params[5])).toEqual([
      null,
      null,
      '2024-01-02T00:00:00Z',
    ]);
  });
});

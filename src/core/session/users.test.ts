/*
 * Runs the adding, changing and syncing of users against a test service and the device's own
 * storage. Before each test the service is reset and the stored users and waiting transmissions
 * are removed, so many tests begin with a sync that fetches the site's users. Where the content or
 * timing of one call matters, a spy replaces just that call, and the real method works again
 * afterwards.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { firstTry } from '../../../server/Study';
import { startService } from '../../../server/testService';
import { dataAccess } from '../storage';
import { Transmissions } from '../storage/models/Transmission';
import { User, Users } from '../storage/models/User';
import { credentials, transmitAll, WebService } from '../transmit';
import {
  addUser,
  bringUpToDate,
  changePassword,
  changeSecurityQuestion,
  checkPassword,
  findRole,
  hashPassword,
  mustChangePassword,
} from '.';

let service: Awaited<ReturnType<typeof startService>>;

beforeAll(async () => {
  service = await startService();
  // With an empty design, settings fall back to the core's own values.
  QV.StudyDesign = {} as any;
  QV.environment = { id: 'dev', url: service.url, secret: 'bottle-mint', label: '', modes: [] };
  credentials.store((await new WebService().activate(firstTry.setupCode, 'test')).token);
});
afterAll(() => service.stop());
beforeEach(async () => {
  await service.control({ reset: true, away: false });
  await Promise.all([new Users().clear(), new Transmissions().clear()]);
});

/**
 * An empty list sends no change, so this only reads what the service has.
 */
const onServer = async (username: string) =>
  (await new WebService().syncUsers([])).find((user: any) => user.username === username)!;
/**
 * Reads the database anew, so the result is another object than a user the test already holds.
 */
const stored = async (username: string) => (await Users.fetchCollection()).findWhere({ username })!;

describe('users and the back end', () => {
  it('takes over the users of the site once', async () => {
    await new Users().syncUsers();
    await new Users().syncUsers();
    expect((await Users.fetchCollection()).pluck('role').sort()).toEqual(['site', 'subject']);
  });

  it('sends a user added while the service was away, and later her own password', async () => {
    await service.control({ away: true });
    const fields = { username: 'Ana', role: 'site', language: 'en-US', temporaryPassword: '1234' };
    const user = await addUser({ ...fields, saltPrefix: 'quon' });
    expect(mustChangePassword(user)).toBe(true);
    // The sync request is destroyed only after its sync succeeds, so it is still waiting while the
    // service is away.
    expect(await transmitAll()).toBe(1);
    await service.control({ away: false });
    expect(await transmitAll()).toBe(0);
    expect((await onServer('Ana')).salt).toMatch(/^quon\d+$/);

    await changePassword(await stored('Ana'), '8642');
    await transmitAll();
    const ana = await stored('Ana');
    expect(checkPassword('8642', ana)).toBe(true);
    expect(mustChangePassword(ana)).toBe(false);
    expect((await onServer('Ana')).password).toBe(ana.get('password'));
  });

  it("keeps a password changed here though the back end's answer is older", async () => {
    await new Users().syncUsers();
    await changePassword(await stored('1001-001'), '9753');
    // The change above left `updated` later than `synced`, and later than this 0, so the answer
    // for this user is skipped.
    const older = [{ userKey: 'participant-1', updated: 0, password: 'older' }];
    vi.spyOn(WebService.prototype, 'syncUsers').mockResolvedValueOnce(older);
    await new Users().syncUsers();
    expect(checkPassword('9753', await stored('1001-001'))).toBe(true);
  });

  it('keeps a password that is changed while a sync stores the users', async () => {
    await new Users().syncUsers();
    const user = await stored('1001-001');
    // Taken before the spy is set, so that the replacement can still do the real save.
    const { save } = User.prototype;
    let changing: Promise<void> | undefined;
    vi.spyOn(User.prototype, 'save').mockImplementationOnce(async function (this: User, ...fields) {
      // Not awaited here: the change waits for the turn that the sync holds while storing, and
      // each would wait for the other. The pause gives a change that doesn't wait the time to get
      // in between and be overwritten.
      changing = changePassword(user, '9753');
      await new Promise((resolve) => setTimeout(resolve, 50));
      return save.apply(this, fields);
    });
    await new Users().syncUsers();
    await changing;
    expect(checkPassword('9753', await stored('1001-001'))).toBe(true);
    await transmitAll();
    expect((await onServer('1001-001')).password).toBe((await stored('1001-001')).get('password'));
  });

  it('stores the new password though a sync reads the user anew at the same time', async () => {
    await new Users().syncUsers();
    const user = await stored('1001-001');
    const { reserveIds } = dataAccess.store;
    // Rereading puts the old password back into `user` in the middle of the change. The new one
    // survives because it is held in a separate `User`, whose fields are copied back after saving.
    vi.spyOn(dataAccess.store, 'reserveIds').mockImplementationOnce(async (...records) => {
      await bringUpToDate(user);
      return reserveIds.apply(dataAccess.store, records);
    });
    await changePassword(user, '9753');
    expect([user, await stored('1001-001')].map((one) => checkPassword('9753', one))).toEqual([true, true]);
  });

  it("keeps another device's new password when something else of the user is changed here", async () => {
    await new Users().syncUsers();
    const signedIn = await stored('1001-001');
    const { id, ...fields } = signedIn.toJSON();
    // Keeps the salt, since the digest can only be checked with the one it was made with.
    const changed = { ...fields, password: hashPassword('5318', fields.salt), updated: new Date().getTime() };
    vi.spyOn(WebService.prototype, 'syncUsers').mockResolvedValueOnce([changed]);
    await new Users().syncUsers();
    // `signedIn` still holds the old password, as the sync stored its answer through another
    // object. Unless the change first brought it up to date, saving all its fields would undo the
    // other device's password.
    await changeSecurityQuestion(signedIn, 1, 'Rex');
    expect(checkPassword('5318', await stored('1001-001'))).toBe(true);
  });

  it('lets nobody be locked out, nor another record be overwritten, by an incomplete answer', async () => {
    await new Users().syncUsers();
    const [site, participant] = [await stored('Site User'), await stored('1001-001')];
    // The first answer names the site user's id, an empty role and a salt without a password: none
    // of these may be taken over. The second has no username and isn't stored. The third is a new
    // user who must get an id of her own, not the participant's.
    vi.spyOn(WebService.prototype, 'syncUsers').mockResolvedValueOnce([
      { userKey: 'participant-1', id: site.id, updated: 1, role: '', password: null, salt: 'new' },
      { userKey: 'site-3', updated: 1, password: 'x' },
      { userKey: 'site-2', id: participant.id, updated: 1, username: 'Eve', role: '', password: 'x' },
    ]);
    await new Users().syncUsers();
    expect((await stored('Site User')).id).toBe(site.id);
    const kept = ['id', 'role', 'active', 'password', 'salt'];
    expect((await stored('1001-001')).pick(kept)).toEqual(participant.pick(kept));
    // An empty role counts as left open, so Eve is stored without one.
    expect(findRole((await stored('Eve')).get('role'))).toBeUndefined();
  });

  it('knows a user again whom another sync has replaced, so that nobody is there twice', async () => {
    await new Users().syncUsers();
    const signedIn = await stored('1001-001');
    // The replacement has the same username but no `userKey`, like a user that came from another
    // sync. `signedIn` keeps the id of the removed record, so the change must find the new one.
    const { id, userKey, updated, synced, ...fields } = signedIn.toJSON();
    await signedIn.destroy();
    await new User(fields).save();
    await changePassword(signedIn, '6420');
    expect(checkPassword('6420', await stored('1001-001'))).toBe(true);
    await transmitAll();
    // Before sending, the nameless record gets the key that the service has for its username. A
    // random key would make a third user here.
    expect((await Users.fetchCollection()).pluck('userKey').sort()).toEqual(['participant-1', 'site-1']);
    expect((await onServer('1001-001')).password).toBe((await stored('1001-001')).get('password'));
  });

  it('keeps a new password though the clock was ahead at the change before', async () => {
    await new Users().syncUsers();
    // Puts the last change 1e8 ms ahead, nearly 28 hours. The next one then counts as that time
    // plus 1, where the present time alone would make it look older.
    await (await stored('1001-001')).save({ updated: new Date().getTime() + 1e8 });
    await new Users().syncUsers();
    await changePassword(await stored('1001-001'), '7264');
    await transmitAll();
    await new Users().syncUsers();
    expect(checkPassword('7264', await stored('1001-001'))).toBe(true);
  });

  it('takes over what the back end changed after a change made here by a clock that is ahead', async () => {
    await new Users().syncUsers();
    const minutes = 60_000;
    const now = new Date().getTime();
    // Only this change is stamped ten minutes ahead; the real clock is back before anything is
    // transmitted on request.
    const clock = vi.spyOn(Date.prototype, 'getTime').mockReturnValue(now + 10 * minutes);
    await changePassword(await stored('1001-001'), '7264');
    clock.mockRestore();
    await transmitAll();
    const known = await onServer('1001-001');
    // Five minutes ahead is earlier than the ten of the change made here. It is taken over all the
    // same, because that change is already synced and times are compared only for unsynced ones.
    // The 0 counts as a given value, unlike null or empty text.
    const change = { ...known, active: 0, updated: now + 5 * minutes, synced: known.updated };
    await new WebService().syncUsers([change]);
    await new Users().syncUsers();
    expect((await stored('1001-001')).get('active')).toBe(0);
  });

  it('stores the answers of two syncs in the order in which they were asked for', async () => {
    const answer = (language: string) => [
      { userKey: 'site-9', username: 'Ben', password: 'x', language, updated: 1 },
    ];
    // The first answer comes 20 ms late. If the syncs overlapped, it would be stored last and
    // leave `en-US`. With no users stored, none needs a name, so each sync uses up just one of
    // these answers.
    vi.spyOn(WebService.prototype, 'syncUsers')
      .mockImplementationOnce(async () => {
        await new Promise((resolve) => setTimeout(resolve, 20));
        return answer('en-US');
      })
      .mockResolvedValueOnce(answer('de-DE'));
    await Promise.all([new Users().syncUsers(), new Users().syncUsers()]);
    expect((await stored('Ben')).get('language')).toBe('de-DE');
  });

  it('gives two users with the same temporary password different digests', async () => {
    // Both salts begin alike, so only their random rest can make the digests differ.
    const fields = { role: 'site', language: 'en-US', temporaryPassword: '1234', saltPrefix: 'quon' };
    const [ana, ben] = [
      await addUser({ ...fields, username: 'Ana' }),
      await addUser({ ...fields, username: 'Ben' }),
    ];
    expect(ana.get('password')).not.toBe(ben.get('password'));
    expect([ana, ben].every((user) => checkPassword('1234', user))).toBe(true);
  });
});

/*
 * Runs the storage layer against a real IndexedDB interface and localStorage, from single records
 * up to whole forms. Each test starts from wiped storage and builds its own records. Most write
 * through models or `saveForm`, then read back through collections or count the stores directly,
 * so that what is checked is the stored state and not the objects in memory.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import {
  Answer,
  Answers,
  answersOf,
  Dashboard,
  Dashboards,
  dataAccess,
  LastDiaries,
  ModelStorageBase,
  StorageCollection,
  Subject,
  SubjectAlarm,
  Subjects,
  saveForm,
  User,
} from '.';
import { removeSentForms } from './forms';
import { collectionOf, storeOf } from './stores';

vi.spyOn(console, 'error').mockImplementation(() => {});

// The order matters: restoring takes away spies that a failed test left on a store, so that `wipe`
// meets the real methods, but it also undoes the silenced console, which is therefore set again.
beforeEach(async () => {
  vi.restoreAllMocks();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await dataAccess.wipe();
});

/**
 * Gives new records at each call, since saving sets ids on them and ties a transmission to the
 * dashboard object. Two of the three answers get stored, '3' and '0'; the `localOnly` one is
 * dropped.
 */
const form = () => ({
  dashboard: new Dashboard({
    questionnaire_id: 'PRTDIARY',
    started: '2024-03-05T09:00:00.000+01:00',
    krpt: 'K1',
  }),
  answers: [
    new Answer({ question_id: 'COUGH', response: '3' }),
    new Answer({ question_id: 'REVIEW', response: '1', localOnly: true }),
    new Answer({ question_id: 'FEVER', response: '0' }),
  ],
});

describe('a stored record', () => {
  it('is encrypted in the database and comes back with its types', async () => {
    // The schema has no `nickname`, and a field that it doesn't describe is encrypted too.
    const subject = new Subject({ subject_id: 'S-17', phase: 10, nickname: 'Mo' });
    const id = await subject.save();
    const stored = await collectionOf(Subject).get(id);

    // Base64 has no hyphen, so `S-17` can't match by chance.
    expect(JSON.stringify(stored)).not.toMatch(/S-17|Mo"/);
    const [read] = (await Subjects.fetchCollection()).models;
    expect(read.attributes).toEqual({ id, subject_id: 'S-17', phase: 10, nickname: 'Mo' });
  });

  it('takes text forms of numbers, and refuses what does not fit, keeping the rest', () => {
    const alarm = new SubjectAlarm();
    expect(alarm.set('id', '2')).toBe(alarm);
    expect(alarm.id).toBe(2);
    // 'two' is no finite number and is refused, which makes `set` return false; the time is still
    // taken and the id stays 2.
    expect(alarm.set({ id: 'two', time: '21:30' })).toBe(false);
    expect(alarm.attributes).toEqual({ id: 2, time: '21:30' });
  });

  it('is not saved without a required field', async () => {
    await expect(new User({ role: 'site' }).save()).rejects.toThrow('User lacks username');
    expect(await dataAccess.count('User')).toBe(0);
  });

  it('is stored once when it is saved twice at a time', async () => {
    const user = new User({ username: 'a' });
    // The second save starts before the first has ended, while the user may still lack an id.
    await Promise.all([user.save(), user.save({ username: 'b' })]);
    expect((await collectionOf(User).all()).size()).toBe(1);
  });

  it('is gone after destroy', async () => {
    const user = new User({ username: 'a' });
    await user.save();
    const success = vi.fn();
    await user.destroy({ success });
    expect(success).toHaveBeenCalledOnce();
    expect(await dataAccess.count('User')).toBe(0);
  });

  it('of another device is left aside but stays stored, and can be had as it is', async () => {
    // Saving through the store's collection skips the model's encryption. Decrypting then fails:
    // `atob` ignores the spaces and makes 7 bytes of the 10 letters, fewer than the nonce alone
    // needs.
    await collectionOf(Subject).save({ subject_id: 'in the clear' });
    await expect(Subjects.fetchCollection()).rejects.toThrow('None of the Subject records can be read');
    // With one readable record the fetch succeeds and leaves the other out.
    await new Subject({ subject_id: 'S-17' }).save();
    expect((await Subjects.fetchCollection()).pluck('subject_id')).toEqual(['S-17']);
    const kept = await Subjects.fetchCollection({ onExceptionKeepOriginal: true });
    expect(kept.pluck('subject_id')).toEqual(['in the clear', 'S-17']);
  });
});

it('keeps a collection whose classes are made at run time', async () => {
  class Made extends ModelStorageBase {
    /**
     * The store takes this name, not that of the class, as the count at the end shows.
     */
    static override storage = 'History';
  }
  class MadeCollection extends StorageCollection<Made> {
    override model = Made;
  }
  await new Made({ day: 3 }).save();
  expect((await MadeCollection.fetchCollection()).pluck('day')).toEqual([3]);
  await new MadeCollection().clear();
  expect(await dataAccess.count('History')).toBe(0);
});

it('clears away what is left of sent forms, and neither a waiting form nor one of a sync', async () => {
  // Three states: `sent` keeps its dashboard and answers but has no transmission, `half` has only
  // its answers left, and `waiting` is complete.
  const [sent, half, waiting] = [form(), form(), form()];
  for (const one of [sent, half, waiting]) one.dashboard.set({ sig_id: String(Math.random()) });
  const sentTransmission = await saveForm(sent);
  await sentTransmission.destroy();
  await (await saveForm(half)).destroy();
  await half.dashboard.destroy();
  await saveForm(waiting);
  // Without `answerIds` this form doesn't count as sent, though no transmission names it, so its
  // answer stays as well.
  const synced = new Dashboard({ questionnaire_id: 'PRTDIARY' });
  await synced.save();
  await new Answer({ dashboardId: synced.id, response: 'synced' }).save();

  await dataAccess.open();
  expect((await Dashboards.fetchCollection()).pluck('id')).toEqual([waiting.dashboard.id, synced.id]);
  expect((await Answers.fetchCollection()).pluck('response')).toEqual(['3', '0', 'synced']);
});

it('takes no answer of a form that another window completes while old ones are cleared away', async () => {
  const store = storeOf('vAzuZA');
  const { all } = store;
  // Completes a whole form between the first read and its return. `removeSentForms` reads answers
  // first, so it gets a list without the new ones. Were dashboards read first, the new answers
  // would seem to belong to no form and be removed.
  vi.spyOn(store, 'all').mockImplementation(async (name) => {
    const records = await all.call(store, name);
    const isFirst = ['Answer', 'Dashboard'].includes(name);
    if (isFirst) {
      // Restored before saving, or the later read of the dashboards would complete a second form.
      vi.mocked(store.all).mockRestore();
      await saveForm(form());
    }
    return records;
  });
  await removeSentForms();
  expect((await Answers.fetchCollection()).pluck('response')).toEqual(['3', '0']);
});

describe('a completed form', () => {
  it('is stored with its answers, its transmission and the time of the diary', async () => {
    const { dashboard, answers } = form();
    const transmission = await saveForm({ dashboard, answers });

    const [stored] = (await Dashboards.fetchCollection()).models;
    const found = await answersOf(stored);
    expect(found.map((answer) => [answer.get('question_id'), answer.get('response')])).toEqual([
      ['COUGH', '3'],
      ['FEVER', '0'],
    ]);
    expect(JSON.parse(transmission.get('params'))).toMatchObject({ dashboardId: stored.id, krpt: 'K1' });
    // The form has no `startedLocal`, so `started` is used.
    expect((await LastDiaries.fetchCollection()).pluck('lastStartedDate')).toEqual([stored.get('started')]);
  });

  it('leaves nothing behind when a part of it fails, and is stored once when it is tried again', async () => {
    const { dashboard, answers } = form();
    // Lacking a username, this record throws while the entries are being built, before the
    // transaction is asked for.
    const unstorable = new User({ role: 'site' });
    await expect(saveForm({ dashboard, answers, changed: [unstorable] })).rejects.toThrow('lacks username');
    const store = storeOf('vAzuZA');
    // Fails only at the diary record, which `saveForm` lists after the form, its answers and the
    // transmission. The others are written with `add`, since calling `put` here would lead back
    // into the mock.
    const broken = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
      this: IDBObjectStore,
      record,
    ) {
      if (this.name === 'LastDiary') throw new DOMException('full', 'QuotaExceededError');
      return this.add(record);
    });
    await expect(saveForm({ dashboard, answers })).rejects.toThrow('full');
    broken.mockRestore();
    const counts = () =>
      Promise.all(['Dashboard', 'Answer', 'Transmission'].map((name) => store.count(name)));
    expect(await counts()).toEqual([0, 0, 0]);

    // The same objects again, twice at once: ids already reserved are kept, and the transmission
    // is found again by its dashboard, so there is one form, two answers and one transmission.
    await Promise.all([saveForm({ dashboard, answers }), saveForm({ dashboard, answers })]);
    expect(await counts()).toEqual([1, 2, 1]);
  });

  it('needs no look at other forms’ answers', async () => {
    const { dashboard, answers } = form();
    await saveForm({ dashboard, answers });
    // This spy only records the store names and lets the reads through. `answersOf` fetches by the
    // ids in `answerIds` instead.
    const all = vi.spyOn(storeOf('vAzuZA'), 'all');
    await answersOf(dashboard);
    await saveForm(form());
    expect(all.mock.calls.flat()).not.toContain('Answer');
  });
});

it('finds the answers of a form that was stored piece by piece', async () => {
  // Saved without `saveForm`, the dashboard has no `answerIds`, so its answers are searched by
  // `dashboardId`; the one with 99 must not be found.
  const dashboard = new Dashboard({ questionnaire_id: 'DUA' });
  await dashboard.save();
  await new Answers([
    new Answer({ dashboardId: dashboard.id, response: '1' }),
    new Answer({ dashboardId: 99 }),
  ]).save();
  expect((await answersOf(dashboard)).pluck('response')).toEqual(['1']);
});

it('wipes all that the app keeps, but not what belongs to the test tool', async () => {
  await new User({ username: 'a' }).save();
  // Written without the prefix that `lStorage` adds, to show that `wipe` clears such entries too.
  localStorage.setItem('krpt', 'K1');
  localStorage.setItem('___Backup___', '{}');
  await dataAccess.wipe();
  expect(Object.keys(localStorage)).toEqual(['___Backup___']);
  expect(await dataAccess.count('User')).toBe(0);
});

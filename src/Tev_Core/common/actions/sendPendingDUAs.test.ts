/*
 * Fires the sendPendingDUAs action through a rule trigger and checks what it leaves in storage:
 * the records still owed, the forms with their answers, and the queued transmissions. The
 * collections are emptied and two subjects are saved before each test, so a test adds just its own
 * pending records and amendments. The first test follows single records to their outcome. The
 * second makes two of three forms fail and then runs the action again, to show that a retry files
 * what is left and nothing twice.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import '@/coreSettings';
import { Ruvex } from '@/core/rules';
import { SigIdManager } from '@/core/session/SigIdManager';
import { Answers, Dashboards, Subject, Subjects, Transmissions } from '@/core/storage/models';
import { Amendments } from '../collections/Amendments';
import { PendingDUAs } from '../collections/PendingDUAs';
import { Amendment } from '../models/Amendment';
import { PendingDUA } from '../models/PendingDUA';
import './sendPendingDUAs';

QV.Wrapper.Utils.getBatteryLevel = (callback: (level: string) => void) => callback('80');
// Registered once for both tests, since rules are not among the things that beforeEach resets.
Ruvex.rules.add({ id: 'test', trigger: 'test:send', resolve: [{ action: 'sendPendingDUAs' }] });

const owe = (krpt: string, dateTime: string) => new PendingDUA({ krpt, dateTime }).save();
const owed = async () => (await PendingDUAs.fetchCollection()).pluck('krpt');
/**
 * Three moments a day apart, so a form can be told from the others by its date.
 */
const [first, second, third] = [1, 2, 3].map((day) => `2024-03-0${day}T10:00:00.123+00:00`);

beforeEach(async () => {
  vi.restoreAllMocks();
  QV.StudyDesign = { terminationPhase: 999, studyVersion: '01.11' } as any;
  for (const Collection of [Subjects, PendingDUAs, Amendments, Dashboards, Answers, Transmissions]) {
    await new Collection().clear();
  }
  // This subject has no setupCode, so its form is made only while isMivora() is true.
  await new Subject({ krpt: 'A', subject_id: '7', phase: 300, custom10: '1' }).save();
  // Phase 999 equals the terminationPhase set above, so a record of this subject is dropped
  // without a form.
  await new Subject({ krpt: 'gone', phase: 999 }).save();
});

describe('sendPendingDUAs', () => {
  it('files each acknowledgement with what the site has enabled', async () => {
    await new Amendment({ KrDom: 'S', ID: 'one', lookupID: '11' }).save();
    await new Amendment({ KrDom: 'S', ID: 'two', lookupID: '12', userLogin: '<i>Ann</i> &amp; Bo' }).save();
    await owe('A', first);
    await owe('gone', first);
    await owe('unknown', first);
    await Ruvex.trigger('test:send');
    // 'A' was filed and 'gone' is deactivated, so both records go. 'unknown' has no subject and
    // stays owed.
    expect(await owed()).toEqual(['unknown']);
    const [form, ...others] = (await Dashboards.fetchCollection()).models;
    expect(others).toEqual([]);
    const time = new Date(first);
    // The id is the time in milliseconds with the digits 123 appended: 1709287200123 becomes
    // 1709287200123123, which a number still holds exactly.
    expect(form.attributes).toMatchObject({ SU: 'DUA', diary_id: Number(`${time.getTime()}123`) });
    const answers = await Answers.fetchCollection();
    // Amendments are numbered from 1 in the aliases. The first has no userLogin and so gets no
    // USRNAM1C answer; the second one's loses its tags and has its entity decoded.
    expect(answers.map((answer) => [answer.get('OQ_Alias'), answer.get('response')])).toEqual([
      ['DUA.1.AMNDID1N', '11'],
      ['DUA.1.AMNDDC1L', 'one'],
      ['DUA.2.AMNDID1N', '12'],
      ['DUA.2.AMNDDC1L', 'two'],
      ['DUA.2.USRNAM1C', 'Ann & Bo'],
      ['CustomAffidavit', '1'],
      ['Protocol.0.Protocol', '1'],
    ]);
    const queued = (await Transmissions.fetchCollection()).at(0)!;
    expect(JSON.parse(queued.get('params'))).toEqual({
      dashboardId: form.id,
      sigId: form.get('sig_id'),
      krpt: 'A',
    });
  });

  it('keeps those whose form could not be made, and makes no other form twice', async () => {
    for (const dateTime of [first, second, third]) await owe('A', dateTime);
    // Taken before the spy replaces it, so that the other dates still get a real id.
    const makeId = SigIdManager.generateSigId;
    vi.spyOn(SigIdManager, 'generateSigId').mockImplementation((date) =>
      date.getTime() === new Date(first).getTime() ? Promise.reject(new Error('full')) : makeId(date),
    );
    const readAmendments = Amendments.fetchCollection;
    let reads = 0;
    // The forms are made at the same time and share this counter. The second read fails, which
    // leaves the record of the second date owed, next to the first one without an id.
    vi.spyOn(Amendments, 'fetchCollection').mockImplementation(function (this: typeof Amendments) {
      return ++reads === 2 ? Promise.reject(new Error('locked')) : readAmendments.call(this);
    } as any);
    await Ruvex.trigger('test:send');
    expect((await PendingDUAs.fetchCollection()).pluck('dateTime')).toEqual([first, second]);
    // With the real functions back, the second run finds two records and files both.
    vi.restoreAllMocks();
    await Ruvex.trigger('test:send');
    expect(await owed()).toEqual([]);
    expect(new Set((await Dashboards.fetchCollection()).pluck('started')).size).toBe(3);
    // A fourth transmission would mean that the third record, filed in the first run, had been
    // filed again.
    expect((await Transmissions.fetchCollection()).length).toBe(3);
  });
});

/*
 * Sets up devices against a locally started service and checks what ends up in storage, what the
 * study's rules get to see, and which text key a refusal carries. Two rules stand in for the
 * study: they record their input when their trigger fires. Storage, the cached subject, the
 * service and all spies are reset before each test, so every case begins with a device that isn't
 * set up.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { firstTry } from '../../../server/Study';
import { startService } from '../../../server/testService';
import { Ruvex } from '../rules';
import { Subject, Subjects } from '../storage/models/Subject';
import { Users } from '../storage/models/User';
import { WebService } from '../transmit';
import { activate, CurrentSubject, checkPassword, finishActivation, isActivated, resumeEnvironment } from '.';

let service: Awaited<ReturnType<typeof startService>>;
/**
 * The site is read at the moment a rule runs, so an entry shows what was already stored by then,
 * not what the set-up left at its end.
 */
const fired: Array<{ name: string; input: any; site: string | null }> = [];

beforeAll(async () => {
  service = await startService();
  QV.StudyDesign = {
    trainerSetupCode: '5038271946',
    environments: [
      { id: 'dev', url: service.url, secret: 'bottle-mint', studyDbName: 'STUDY_1', modes: ['provision'] },
      { id: 'foreign', url: service.url, secret: 'other', modes: ['provision'] },
    ],
  } as any;
  QV.Preferred = { language: 'en', locale: 'US' };
  for (const name of ['APPLICATION:ResolveStudyDependencies', 'INSTALL:ModelsInstalled']) {
    const action = (input: any) => {
      fired.push({ name, input, site: localStorage.getItem('Pellomar_site') });
    };
    Ruvex.rules.add({ id: name, trigger: name, resolve: [{ action }] });
  }
});
afterAll(() => service.stop());
beforeEach(async () => {
  // Restoring comes first: a Date.now() left fixed by one test would otherwise upset the clock in
  // the next.
  vi.restoreAllMocks();
  localStorage.clear();
  // The subject is cached in memory as well, so clearing localStorage alone would let a test read
  // the participant of the one before.
  CurrentSubject.clearSubject();
  fired.length = 0;
  await service.control({ reset: true, away: false });
});

describe('setting up a device', () => {
  it('stores participant, users and keys before the study sees them', async () => {
    await activate(firstTry.setupCode, 'dev');
    expect(fired.map(({ name }) => name)).toEqual([
      'APPLICATION:ResolveStudyDependencies',
      'INSTALL:ModelsInstalled',
    ]);
    expect(fired[0].input.environment.id).toBe('dev');
    expect(JSON.parse(fired[1].site!).krdom).toBe('DOM.1001');
    const subject = await CurrentSubject.getSubject();
    expect(subject?.get('krpt')).toBe(localStorage.getItem('krpt'));
    expect(subject?.get('device_id')).toBe(localStorage.getItem('Pellomar_deviceId'));
    expect(localStorage.getItem('Pellomar_studyDbName')).toBe('STUDY_1');
    const participant = (await Users.fetchCollection()).findWhere({ role: 'subject' })!;
    expect(checkPassword(firstTry.participantPassword, participant)).toBe(true);
    expect(participant.get('temporaryPassword')).toBe(true);
  });

  // Each row gives code, environment, service state and expected key. The foreign environment has
  // the same address as dev but another secret, so its refusal comes from the secret and not from
  // the connection. The absent service still answers the control call, which is how it is told to
  // be away.
  it.each([
    ['a wrong code', '11111111', 'dev', {}, 'INVALID_CODE'],
    ['another study', firstTry.setupCode, 'foreign', {}, 'CUSTOM_ENVIRONMENT_USAGE_ERROR'],
    ['an absent service', firstTry.setupCode, 'dev', { away: true }, 'CODE_ENTRY_NO_SERVER'],
    ['nonsense', firstTry.setupCode, 'dev', { fault: { mode: 'nonsense' } }, 'DEVICEID_MISSING'],
  ])('is refused with %s, and nothing is stored', async (_case, code, environment, control, textKey) => {
    await service.control(control);
    await expect(activate(code, environment)).rejects.toMatchObject({ textKey });
    expect(isActivated()).toBe(false);
    expect(fired).toEqual([]);
  });

  it('refuses an answer without anybody who could sign in', async () => {
    // The only user in this answer comes without any password data, and that makes the otherwise
    // filled answer unusable. The status request gets the current time, so the attempt doesn't end
    // at the clock comparison instead.
    const users = [{ userKey: 'participant-1', username: '1001-001', role: 'subject', active: 1 }];
    vi.spyOn(WebService.prototype, 'transmit').mockImplementation(async ({ uri }) => ({
      res: uri.endsWith('/status')
        ? { time: new Date().toISOString() }
        : { deviceId: 'D', token: 'T', site: { krdom: 'S' }, subject: { krpt: 'P' }, users },
    }));
    await expect(activate(firstTry.setupCode, 'dev')).rejects.toMatchObject({ textKey: 'DEVICEID_MISSING' });
    expect(isActivated()).toBe(false);
  });

  it('refuses a clock that is an hour off', async () => {
    // Only Date.now() is moved, by 3,600,000 ms, and it stays fixed there; new Date() without
    // arguments keeps following the real clock.
    vi.spyOn(Date, 'now').mockReturnValue(new Date().getTime() + 3_600_000);
    await expect(activate(firstTry.setupCode, 'dev')).rejects.toMatchObject({ textKey: 'TIMESLIP_ERROR' });
  });

  it('succeeds at the second attempt after the answer was lost or could not be stored', async () => {
    // The fault applies once, so the first attempt fails on the lost answer while the second gets
    // through to storing, where toStored throws once. The third attempt meets neither obstacle.
    await service.control({ fault: { mode: 'cutAfter', times: 1, path: '/api/activations' } });
    await expect(activate(firstTry.setupCode, 'dev')).rejects.toThrow();
    vi.spyOn(Subject.prototype, 'toStored').mockImplementationOnce(() => {
      throw new Error('full');
    });
    await expect(activate(firstTry.setupCode, 'dev')).rejects.toMatchObject({
      textKey: 'ERROR_AFTER_ACTIVATION_SUCCESSFUL',
    });
    expect(isActivated()).toBe(false);
    await activate(firstTry.setupCode, 'dev');
    // One subject and two users after three attempts show that the failed ones left no duplicates
    // behind.
    expect((await Subjects.fetchCollection()).length).toBe(1);
    expect((await Users.fetchCollection()).length).toBe(2);
  });

  it('finishes at the next start when the app was closed before the study saw the records', async () => {
    await activate(firstTry.setupCode, 'dev');
    // Setting the mark by hand puts a finished device back into the state of an interrupted
    // set-up. The second finishActivation call must then fire nothing, as each trigger is expected
    // only once.
    localStorage.setItem('Pellomar_setupUnfinished', 'true');
    fired.length = 0;
    expect(await resumeEnvironment()).toBe(true);
    await finishActivation();
    await finishActivation();
    expect(fired.map(({ name }) => name)).toEqual([
      'APPLICATION:ResolveStudyDependencies',
      'INSTALL:ModelsInstalled',
    ]);
  });

  it("needs no service for the trainer's code", async () => {
    await service.control({ away: true });
    // This is the trainerSetupCode of the study design above. The environment handed to the rules
    // is empty, although dev was asked for.
    await activate('5038271946', 'dev');
    expect(localStorage.getItem('trainer')).toBeTruthy();
    expect(fired[0].input.environment).toEqual({});
    expect(JSON.parse(fired[1].site!).krdom).toBeTruthy();
    expect((await CurrentSubject.getSubject())?.get('phase')).toBe(10);
  });
});

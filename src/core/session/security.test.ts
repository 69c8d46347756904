/*
 * Exercises the shared security object with passwords, locks and time-outs, and then the rules for
 * new passwords and the daily unlock code. Time is faked throughout: advancing the timers moves
 * the clock and runs what is due, whereas setting the system time moves the clock alone, as when a
 * device sleeps or its clock is changed. Each test starts with empty storage and a fresh study
 * design, and ends signed out, because the security object outlives the single test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Ruvex } from '../rules';
import { User } from '../storage/models/User';
import { buildRoles, CurrentContext, hashPassword, passwordProblem, security, unlockCode } from '.';

const MINUTE = 60_000;
/**
 * Has no userKey, so wrong tries are counted under the id 7. Tests that need other fields build a
 * new user instead of changing this shared one.
 */
const user = new User({
  id: 7,
  role: 'subject',
  active: 1,
  salt: '12',
  password: hashPassword('1357', '12'),
});

beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  // The lockout and the time-outs are in minutes. The role "subject" has no format of its own and
  // falls back to the default below; "free" has one and ignores it.
  QV.StudyDesign = {
    maxLoginAttempts: 3,
    lockoutTime: 5,
    sessionTimeout: 60,
    sessionTimeoutAlert: 0,
    questionnaireTimeout: 30,
    roles: buildRoles([
      { id: 'subject', passwordInputType: 'number' },
      { id: 'free', passwordFormat: { alpha: 2 } },
    ]),
    defaultPasswordFormat: { min: 4, max: 8, numeric: 4, custom: [/^[0-9]{4,8}$/, /^[0-9]{4,8}$/] },
  } as any;
  QV.router = { navigate: vi.fn(), view: vi.fn() } as any;
  QV.Data = {};
});
afterEach(() => {
  // Signing out pauses the time-outs while the faked timers are still in place, so none reaches
  // into the next test.
  security.logout();
  vi.useRealTimers();
});

describe('signing in', () => {
  it('locks after three wrong passwords, also against the right one, until the time is over', async () => {
    expect(await security.login(user, '1')).toBe('wrong');
    expect(await security.login(user, '2')).toBe('wrong');
    // The try that uses up the limit already answers "locked", since the lock is looked up again
    // after the failure is counted.
    expect(await security.login(user, '3')).toBe('locked');
    vi.advanceTimersByTime(5 * MINUTE - 1);
    expect(await security.login(user, '1357')).toBe('locked');
    vi.advanceTimersByTime(1);
    expect(await security.login(user, '1357')).toBe('signedIn');
    expect(CurrentContext().role).toBe('subject');
  });

  it('lets the waiting time pass while the device sleeps', async () => {
    for (const password of ['1', '2', '3']) await security.login(user, password);
    // Three minutes and then two make up the five of the lock, though no timer has run.
    vi.setSystemTime(new Date().getTime() + 3 * MINUTE);
    expect(await security.login(user, '1357')).toBe('locked');
    vi.setSystemTime(new Date().getTime() + 2 * MINUTE);
    expect(await security.login(user, '1357')).toBe('signedIn');
  });

  it('waits no less, and not for years, when the clock is set back', async () => {
    for (const password of ['1', '2', '3']) await security.login(user, password);
    vi.setSystemTime('2020-01-01');
    expect(await security.login(user, '1357')).toBe('locked');
    // The full five minutes are expected from here, counted on the clock that was set back.
    vi.advanceTimersByTime(5 * MINUTE - 1);
    expect(await security.login(user, '1357')).toBe('locked');
    vi.advanceTimersByTime(1);
    expect(await security.login(user, '1357')).toBe('signedIn');
  });

  it('is not prevented by a damaged record of wrong passwords', async () => {
    // JSON that breaks off in the middle, under the key for the id 7.
    localStorage.setItem(`Pellomar_failed_password_${user.id}`, '{"count":');
    expect(await security.login(user, '1357')).toBe('signedIn');
  });

  it('forgives wrong passwords after a right one, and never forgets a lock without end', async () => {
    // The right password in the middle clears the count, so only two wrong ones stand at the end,
    // one short of the limit.
    for (const password of ['1', '2', '1357', '1', '2']) await security.login(user, password);
    expect(security.isLocked(user)).toBe(false);
    // With a lockout time of zero the third wrong try locks for good; ten hours later the lock
    // still holds.
    QV.StudyDesign.lockoutTime = 0;
    await security.login(user, '3');
    vi.advanceTimersByTime(600 * MINUTE);
    expect(security.isLocked(user)).toBe(true);
  });

  it('keeps a user locked whom a sync has stored anew', async () => {
    const named = new User({ ...user.attributes, userKey: 'participant-1' });
    for (const password of ['1', '2', '3']) await security.login(named, password);
    // The id differs but the userKey is the same, and the key is what counts.
    expect(security.isLocked(new User({ ...named.attributes, id: 8 }))).toBe(true);
  });

  it('refuses a user who is no longer active', async () => {
    // The password is right; login turns the user away before looking at it.
    expect(await security.login(new User({ ...user.attributes, active: 0 }), '1357')).toBe('wrong');
  });
});

describe('time-outs', () => {
  const openDiary = (fields = {}) => {
    // The screenStack is what makes security take this for a diary and not for the dashboard's
    // view.
    QV.Data.Questionnaire = { id: 'DIARY', screenStack: [], ...fields };
    security.startQuestionnaireTimeOut();
  };

  it('signs out after an hour without interaction, which starts afresh at each touch', async () => {
    await security.login(user, '1357');
    vi.advanceTimersByTime(59 * MINUTE);
    document.dispatchEvent(new Event('pointerdown'));
    vi.advanceTimersByTime(59 * MINUTE);
    expect(security.activeUser).toBe(user);
    // The hour since the touch is full now. The asynchronous advance also lets the promises of the
    // sign-out settle, which the plain one would not.
    await vi.advanceTimersByTimeAsync(MINUTE);
    expect(security.activeUser).toBeUndefined();
    expect(QV.router.navigate).toHaveBeenCalledWith('login', expect.anything());
  });

  it('does not let a touch revive a session that ran out while the device slept', async () => {
    await security.login(user, '1357');
    vi.setSystemTime(new Date().getTime() + 61 * MINUTE);
    document.dispatchEvent(new Event('pointerdown'));
    // Moves no time; it only lets the sign-out that the touch set off run to its end.
    await vi.advanceTimersByTimeAsync(0);
    expect(security.activeUser).toBeUndefined();
  });

  it('signs out after an hour also when the clock was set back in between', async () => {
    await security.login(user, '1357');
    await vi.advanceTimersByTimeAsync(30 * MINUTE);
    vi.setSystemTime(new Date().getTime() - 24 * 60 * MINUTE);
    // 30 and 29 minutes make 59, so the session still holds; two more take it past the hour.
    await vi.advanceTimersByTimeAsync(29 * MINUTE);
    expect(security.activeUser).toBe(user);
    await vi.advanceTimersByTimeAsync(2 * MINUTE);
    expect(security.activeUser).toBeUndefined();
  });

  it('ends a diary half an hour after its opening, once the rules have seen it', async () => {
    const seen = vi.fn();
    Ruvex.rules.add({
      id: 't',
      trigger: 'QUESTIONNAIRE:QuestionnaireTimeout/DIARY',
      resolve: [{ action: seen }],
    });
    await security.login(user, '1357');
    openDiary();
    for (let minute = 0; minute < 30; minute++) {
      expect(seen).not.toHaveBeenCalled();
      // Touches prolong the session but not the diary, which ends in the thirtieth minute all the
      // same.
      document.dispatchEvent(new Event('pointerdown'));
      await vi.advanceTimersByTimeAsync(MINUTE);
    }
    expect(seen).toHaveBeenCalledTimes(1);
    expect(QV.router.navigate).toHaveBeenCalledWith('dashboard', expect.anything());
    expect(security.activeUser).toBe(user);
  });

  it('leaves a jump of the clock out, and a form that is being stored alone', async () => {
    await security.login(user, '1357');
    openDiary();
    security.pauseSessionTimeOut();
    vi.setSystemTime(new Date().getTime() + 1e9);
    // Both marks have to be set anew before the restart, or the jump of more than eleven days
    // would count as idle time.
    security.setTimeoutLastCheck();
    security.setLastActive();
    security.restartSessionTimeOut();
    await vi.advanceTimersByTimeAsync(MINUTE);
    expect(QV.router.navigate).not.toHaveBeenCalled();
    QV.Data.Questionnaire.completing = true;
    // Longer than both limits, yet the user stays while the form is being completed.
    await vi.advanceTimersByTimeAsync(90 * MINUTE);
    expect(security.activeUser).toBe(user);
  });
});

// "1111" passes because repeats are refused only where a format says so. "1234a" gets its own
// message since the role types numbers. "é1b" has two letters, é included, and "free" sets no
// minimum length.
it.each([
  ['1111', 'subject', undefined],
  ['12345678', 'subject', undefined],
  ['123', 'subject', 'CREATE_PERMANENT_PASSWORD'],
  ['123456789', 'subject', 'CREATE_PERMANENT_PASSWORD'],
  ['1234a', 'subject', 'PASSWORD_INVALID_CHARACTERS'],
  ['1234', 'free', 'CREATE_PERMANENT_PASSWORD'],
  ['é1b', 'free', undefined],
])('judges the new password %s of a %s user', (password, role, problem) => {
  expect(passwordProblem(password, role)).toBe(problem);
});

it('has another unlock code each day', () => {
  const config = { seedCode: 6283, codeLength: 6 };
  // Months count from zero, so this is 5 March, a minute after midnight; the code must last until
  // 23:59.
  const today = unlockCode(new Date(2024, 2, 5, 0, 1), config);
  expect(today).toMatch(/^\d{6}$/);
  expect(unlockCode(new Date(2024, 2, 5, 23, 59), config)).toBe(today);
  expect(unlockCode(new Date(2024, 2, 6), config)).not.toBe(today);
});

/*
 * Walks through the set-up, the time zone step and the alarm screen as a person would, by typing,
 * tapping and submitting. Only the activation is replaced in the session module; the steps and the
 * storage of alarms run for real. Two tables in between test the time zone functions directly,
 * with the device's zone faked through Intl.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { COOL } from '../registry';
import { activate, isTimeZoneDue, SetupProblem } from '../session';
import { agreesWithClock, storedTimeZone, timeZoneEntries } from '../session/timeZones';
import { SubjectAlarms } from '../storage/models/SubjectAlarm';
import type { FormPageView } from './FormPageView';
import { router } from './router';
import { find, prepareStudy, type } from './testing';
import '.';

vi.mock('../session', async (original) => ({ ...(await original<object>()), activate: vi.fn() }));

/**
 * Calls the handler directly instead of clicking, so that a test can await the whole step.
 */
const submit = () => (router.view() as FormPageView).onSubmit();
const title = () => find('.page-title').textContent;

beforeEach(async () => {
  await prepareStudy();
  QV.StudyDesign.environments = [
    { id: 'production', label: 'Production', modes: ['depot', 'provision'] },
  ] as any;
  QV.StudyDesign.web = { timeZoneOptions: [{ tzId: 'UTC', oqId: 9 }] };
});
afterEach(() => vi.restoreAllMocks());

describe('the set-up', () => {
  it('cannot pass a declined licence, and tries a failed code again without losing it', async () => {
    await router.navigate('setup');
    await submit();
    // The first submit has left the welcome, and going back here declines the licence. The three
    // submits that follow lead from the welcome to the field for the code.
    find('#back').click();
    await vi.waitFor(() => expect(title()).toContain('WELCOME'));
    await submit();
    await submit();
    await submit();
    // Only the next call fails; the one after it uses the plain mock and succeeds.
    vi.mocked(activate).mockRejectedValueOnce(new SetupProblem('CODE_ENTRY_NO_SERVER'));
    type('#setup-code', ' 123 ');
    await submit();
    expect(find('#form-error').textContent).toContain('CODE_ENTRY_NO_SERVER');
    expect(find<HTMLInputElement>('#setup-code').value.trim()).toBe('123');
    await submit();
    // The spaces typed around the code are gone by the time it is passed on.
    expect(activate).toHaveBeenLastCalledWith('123', 'production');
    const restart = vi.spyOn(COOL.getClass('Utilities'), 'restartApplication').mockReturnValue(undefined);
    await submit();
    await submit();
    expect(restart).toHaveBeenCalledOnce();
  });

  it('asks for the time zone until one is chosen, unless none is right, also after a reload', async () => {
    vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue({ timeZone: 'UTC' } as any);
    // Set before the screen opens, this puts the app in the state after a reload with the zone
    // still to be chosen.
    localStorage.setItem('Pellomar_timeZoneDue', 'true');
    await router.navigate('setup');
    find<HTMLSelectElement>('#time-zone').value = '';
    // Not awaited yet, because the step ends only after the dialog is closed; awaiting it here
    // would block the test.
    const submitted = submit();
    await vi.waitFor(() => expect(find('#modal').textContent).toContain('TIME_ZONE_NOT_SUPPORTED_ERROR_MSG'));
    find('#modal #ok').click();
    await submitted;
    expect(title()).toContain('SET_TIMEZONE');
    // The study now offers Tokyo alone while the device is in UTC, so no entry fits. The same
    // empty choice is then accepted and the zone is no longer due.
    QV.StudyDesign.web = { timeZoneOptions: [{ tzId: 'Asia/Tokyo', oqId: 60 }] };
    await submit();
    expect(title()).toContain('WELCOME');
    expect(isTimeZoneDue()).toBe(false);
  });
});

// An equal offset isn't enough for a proposal: Reykjavik keeps UTC all year and Irkutsk shares
// eight hours with Singapore, yet neither is preselected.
it.each([
  ['Europe/Berlin', 'Europe/Berlin'],
  ['UTC', undefined],
  ['Asia/Singapore', undefined],
])('proposes for a device in %s the zone %s', async (device, proposed) => {
  const zones = ['Europe/Berlin', 'Atlantic/Reykjavik', 'Asia/Irkutsk'];
  QV.StudyDesign.web = { timeZoneOptions: zones.map((tzId) => ({ tzId })) } as any;
  const options = { timeZone: device } as Intl.ResolvedDateTimeFormatOptions;
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(options);
  // Picks the quoted value directly before the word selected; with no such option the result is
  // undefined.
  expect(/"([^"]+)" selected/.exec(await timeZoneEntries())?.[1]).toBe(proposed);
});

// Tokyo and Seoul share their offset all year. London and Reykjavik agree in winter only, which
// doesn't count as the same.
it.each([
  ['Asia/Tokyo', 'Asia/Seoul', true],
  ['Europe/London', 'Atlantic/Reykjavik', false],
])('compares the zone of a clock in %s with %s', (device, zone, agrees) => {
  const options = { timeZone: device } as Intl.ResolvedDateTimeFormatOptions;
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(options);
  expect(agreesWithClock(zone)).toBe(agrees);
  expect(storedTimeZone()).toBeUndefined();
});

// Times run from 07:00 to 22:00 in steps of 15 minutes, both ends included. 07:10 lies within but
// off the steps, and 22:15 is on a step but past the end.
it.each([
  ['06:59', false],
  ['07:10', false],
  ['07:15', true],
  ['22:00', true],
  ['22:15', false],
  ['', false],
])('takes an alarm time within the limits only: %s', async (time, taken) => {
  // An alarm taken in an earlier case would otherwise still be stored and spoil a case that
  // expects none.
  await new SubjectAlarms().clear();
  const subjectConfig = { minAlarmTime: '07:00', maxAlarmTime: '22:00', alarmRangeInterval: 15 };
  QV.StudyDesign.schedules = [
    {
      id: 'S',
      target: { objectType: 'questionnaire', id: 'A' },
      scheduleFunction: 'neverAvailable',
      alarmParams: { id: 2, time: '08:00', subjectConfig },
    },
  ] as any;
  await router.navigate('set_alarms');
  type('#alarm-2', time);
  await submit();
  const stored = (await SubjectAlarms.fetchCollection()).map((alarm) => alarm.toJSON());
  expect(stored).toEqual(taken ? [{ id: 2, time }] : []);
});

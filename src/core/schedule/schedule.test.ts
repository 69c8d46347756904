/*
 * Runs the schedule service against a small made-up study and checks which diaries it offers,
 * whose alarms it sets and which clock times it keeps. Alarms end in a mock that records schedule
 * ids, so nothing rings. Each test starts with an in-memory subject in phase 300, which is
 * TREATMENT.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { CurrentContext } from '../session';
import { Subject } from '../storage/models/Subject';
import { schedule } from '.';
import '../Utilities';

const { alarmFunctions, schedulingFunctions } = QV.Schedule;
const setAlarm = vi.fn();

const diary = (id: string, fields: object = {}) => ({
  id: `${id}_Schedule`,
  target: { objectType: 'questionnaire', id },
  scheduleFunction: 'checkAlwaysAvailability',
  alarmFunction: 'setAlarm',
  ...fields,
});

beforeEach(() => {
  setAlarm.mockClear();
  alarmFunctions.setAlarm = ({ id }: any) => setAlarm(id);
  // After the schedule itself, rest[3] is the callback. The start moves from 06:00 to 07:00 before
  // the answer, because the service collects the times only once all answers are in.
  schedulingFunctions.fromSeven = (model: any, ...rest: any[]) => {
    model.set('scheduleParams', { startAvailability: '07:00' });
    rest[3](false);
  };
  QV.StudyDesign = {
    studyPhase: { SCREENING: 100, TREATMENT: 300 },
    schedules: [
      { id: 'AutoDial', target: { objectType: 'autodial' }, scheduleFunction: 'checkAlwaysAvailability' },
      diary('STAFF', { scheduleRoles: ['site'] }),
      diary('TRAINING', { phase: ['SCREENING'] }),
      diary('DAILY', { phase: ['TREATMENT'] }),
      diary('LATER', { scheduleFunction: 'fromSeven', scheduleParams: { startAvailability: '06:00' } }),
    ],
  } as any;
  schedule.subject = new Subject({ phase: 300 });
});
afterEach(() => {
  schedule.subject = undefined;
  CurrentContext().role = undefined;
});

// LATER isn't due, yet its alarm is set, since alarms are evaluated before availability. For a
// site user the other schedules stop at the role check, before their alarms.
it.each([
  ['subject', ['DAILY'], ['DAILY_Schedule', 'LATER_Schedule']],
  ['site', ['STAFF'], ['STAFF_Schedule']],
])(
  'offers a %s the diaries of that role and phase, and touches no other alarms',
  async (role, due, alarms) => {
    CurrentContext().role = role;
    expect((await schedule.availableDiaries()).map((model) => model.get('target').id)).toEqual(due);
    expect(setAlarm.mock.calls.flat()).toEqual(alarms);
  },
);

it('knows when to look again from the times that a scheduling function has worked out', async () => {
  await schedule.availableDiaries();
  expect(schedule.changeTimes).toEqual(['07:00']);
});

it('goes by the phase that is stored, which another window may have had from a sync', async () => {
  // Memory says 300, but the refresh copies the stored 100 into the same record, so TRAINING
  // replaces DAILY.
  const stored = new Subject({ phase: 100 });
  await stored.save();
  expect((await schedule.availableDiaries()).map((model) => model.get('target').id)).toEqual(['TRAINING']);
  await stored.destroy();
});

/*
 * Checks when the training and the daily diary are offered and at which times the daily alarm
 * rings. Completed diaries are handed over as a collection, the clock is set by hand, and the
 * answer is read from the callback or from the recorded alarms. The time zone is part of the
 * setup, because the rules count calendar days and the cases cross clock changes, midnights and
 * zones.
 */
import Backbone from 'backbone';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { startForm } from '@/core/questionnaire/formRecord';
import { AlarmManager } from '@/core/schedule';
import { saveForm } from '@/core/storage/forms';
import { LastDiaries } from '@/core/storage/models/LastDiary';
import { SubjectAlarms } from '@/core/storage/models/SubjectAlarm';
import { AlarmUtils } from '@/wrapperjs/AlarmUtils';
import studySchedules from './handheld_study-schedules';
import './schedules';
import './alarms';

/**
 * The study's own schedule record, so the alarm tests run with the alarm parameters that the study
 * really uses.
 */
const diary = new Backbone.Model(studySchedules.schedules.find(({ id }) => id === 'PRTDIARY_Schedule'));

/** Completed diaries in the order of their completion, each with its start. */
type Completed = Array<['HHTrainingModule' | 'PRTDIARY', string]>;
/**
 * The order matters: the last entry of a kind is taken as the latest one, whatever its date.
 */
const lastDiaries = (completed: Completed) =>
  new Backbone.Collection(
    completed.map(([questionnaire_id, lastStartedDate]) => ({ questionnaire_id, lastStartedDate })),
  );

beforeEach(() => {
  // The dates in the tables carry no offset and are read in this zone, which has the clock changes
  // that the cases rely on.
  vi.stubEnv('TZ', 'Europe/Berlin');
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout'] });
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Sets the clock before asking, as the scheduling function reads the current time itself. The
 * callback must have been called exactly once by the time the function returns, since its argument
 * is read straight away.
 */
function isOffered(scheduleFunction: string, now: string, completed: Backbone.Collection): boolean {
  vi.setSystemTime(new Date(now));
  const callback = vi.fn();
  QV.Schedule.schedulingFunctions[scheduleFunction](diary, completed, undefined, {}, callback);
  expect(callback).toHaveBeenCalledTimes(1);
  return callback.mock.calls[0][0];
}

// The clocks go forward on 31 March and back on 27 October.
it.each<[boolean, string, Completed]>([
  [false, '2024-03-10T10:00', []],
  [false, '2024-03-10T10:00', [['PRTDIARY', '2024-03-09T10:00']]],
  [true, '2024-03-10T23:59', [['HHTrainingModule', '2024-03-10T23:50']]],
  [true, '2024-04-09T00:01', [['HHTrainingModule', '2024-03-10T23:50']]],
  [false, '2024-04-10T00:01', [['HHTrainingModule', '2024-03-10T23:50']]],
  [true, '2024-11-09T23:59', [['HHTrainingModule', '2024-10-10T00:01']]],
  [false, '2024-11-10T00:01', [['HHTrainingModule', '2024-10-10T23:59']]],
  [false, '2024-03-10T10:00', [['HHTrainingModule', 'unreadable']]],
])('the daily diary is offered: %s at %s after %j', (expected, now, completed) => {
  // Training on 10 March makes 9 April day 30, still below the limit of 31, and 10 April day 31,
  // which is out. The time of day plays no part, so 23:50 counts like any other hour. An
  // unreadable date gives no number, and a comparison with that is false, so nothing is offered.
  expect(isOffered('checkDailyDiary', now, lastDiaries(completed))).toBe(expected);
});

it('offers the daily diary once a day, counting the day on which it was started', () => {
  // Two diaries, of which the later must count. By the one of 29 March alone, a diary would still
  // be due on the 30th.
  const completed = lastDiaries([
    ['HHTrainingModule', '2024-03-29T10:00'],
    ['PRTDIARY', '2024-03-29T12:00'],
    ['PRTDIARY', '2024-03-30T23:55'],
  ]);
  expect(isOffered('checkDailyDiary', '2024-03-30T23:59', completed)).toBe(false);
  // Only ten minutes after the start at 23:55, but a new calendar day, so one day has passed and
  // the next diary is due.
  expect(isOffered('checkDailyDiary', '2024-03-31T00:05', completed)).toBe(true);
});

// The start counts by the calendar of the place where it was made. In the second row the diary
// began on 11 March in New York, and in Los Angeles it is still the 10th: the difference is -1
// day, yet the start lies half an hour back, so the diary counts as done and is next due in 1 -
// (-1) = 2 days. On the 12th one day has passed and it is offered again.
it.each([
  ['America/New_York', '2024-03-10T22:00-04:00', 'Europe/Berlin', '2024-03-11T08:00+01:00', true],
  ['America/New_York', '2024-03-11T00:30-04:00', 'America/Los_Angeles', '2024-03-10T22:00-07:00', false],
  ['America/New_York', '2024-03-11T00:30-04:00', 'America/Los_Angeles', '2024-03-11T09:00-07:00', false],
  ['America/New_York', '2024-03-11T00:30-04:00', 'America/Los_Angeles', '2024-03-12T00:10-07:00', true],
])('a diary started in %s at %s: in %s at %s one is offered: %s', async (from, start, to, now, expected) => {
  vi.stubEnv('TZ', from);
  // Fakes the date alone this time, so setTimeout is real while the forms are saved and fetched.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(start) });
  QV.StudyDesign = {} as any;
  for (const id of ['HHTrainingModule', 'PRTDIARY']) {
    await saveForm({ dashboard: startForm({ id, model: new Backbone.Model() } as any), answers: [] });
  }
  const completed = await LastDiaries.fetchCollection();
  // The zone may change only after saving, as the stored start has to carry the offset of the
  // place of departure.
  vi.stubEnv('TZ', to);
  expect(isOffered('checkDailyDiary', now, completed)).toBe(expected);
});

// Another diary doesn't count as training, and a completion more than a year old still does, as
// this check knows no period.
it('offers the training until it has been completed once', () => {
  const isTrainingOffered = (completed: Completed) =>
    isOffered('checkCompletedOnce', '2024-03-10T10:00', lastDiaries(completed));
  expect(isTrainingOffered([['PRTDIARY', '2024-03-09T10:00']])).toBe(true);
  expect(isTrainingOffered([['HHTrainingModule', '2023-01-01T10:00']])).toBe(false);
});

describe('the daily alarm', () => {
  const training: Completed[number] = ['HHTrainingModule', '2024-03-10T10:00'];
  // Read anew at each fetch by the mock below, so a test sets it before it has the alarms
  // evaluated.
  let chosenTimes: object[] = [];

  beforeEach(() => {
    chosenTimes = [];
    QV.Wrapper.Utils = AlarmUtils;
    QV.StudyDesign = { alarmVolumeConfig: { alarmVolume: 100 } } as any;
    vi.spyOn(SubjectAlarms, 'fetchCollection').mockImplementation(
      async () => new Backbone.Collection(chosenTimes) as any,
    );
  });

  /** The alarms that stand after an evaluation, as "id day time". */
  async function alarmsAt(now: string, completed: Completed): Promise<string[]> {
    // All five ids start out occupied, so one that the evaluation fails to cancel shows up in the
    // result as left over.
    const alarms = new Map<number, string>([2000, 2001, 2002, 2003, 2004].map((id) => [id, 'left over']));
    vi.spyOn(AlarmManager, 'cancelAlarm').mockImplementation(async (id) => void alarms.delete(id));
    // A cancelled id that is added again moves to the end of the map, so the result lists the
    // alarms in the order in which they were added.
    vi.spyOn(AlarmManager, 'addAlarm').mockImplementation(async (id, date) => {
      alarms.set(id, `${date.getDate()}. ${date.toTimeString().slice(0, 8)}`);
    });
    vi.setSystemTime(new Date(now));
    const params = diary.get('alarmParams');
    QV.Schedule.alarmFunctions.dailyDiaryAlarm(diary, params, lastDiaries(completed), undefined, () => {});
    // The alarms are untouched until half a second has passed; the last millisecond then sets the
    // work off.
    await vi.advanceTimersByTimeAsync(499);
    expect(alarms.size).toBe(5);
    await vi.advanceTimersByTimeAsync(1);
    // The wait below needs a real timeout, as a faked one would never fire by itself. It lets the
    // pending promises finish before the alarms are read.
    vi.useRealTimers();
    await new Promise((resolve) => setTimeout(resolve));
    return [...alarms].map(([id, time]) => `${id}: ${time}`);
  }

  // The expected series for one day: four alarms a quarter of an hour apart, each three seconds
  // past the minute.
  const four = (day: number) => [
    `2000: ${day}. 08:00:03`,
    `2001: ${day}. 08:15:03`,
    `2002: ${day}. 08:30:03`,
    `2003: ${day}. 08:45:03`,
  ];

  // With the training on 10 March, the last diary day is 9 April. At 08:20 two reminders have
  // passed, so the remaining two take the ids 2000 and 2001. At 09:00 none is left and the series
  // moves to the next day, unless that day lies outside the period: on 9 April, 30 + 1 is no
  // longer below 31, so no alarm stands.
  it.each<[string, string, Completed, string[]]>([
    ['due, early', '2024-03-12T07:00', [training], four(12)],
    ['due, between reminders', '2024-03-12T08:20', [training], ['2000: 12. 08:30:03', '2001: 12. 08:45:03']],
    ['due, late', '2024-03-12T09:00', [training], four(13)],
    ['due, late on the last day', '2024-04-09T09:00', [training], []],
    ['done', '2024-03-12T09:00', [training, ['PRTDIARY', '2024-03-12T08:10']], four(13)],
    [
      'done, the clocks change tonight',
      '2024-03-30T21:00',
      [training, ['PRTDIARY', '2024-03-30T20:00']],
      four(31),
    ],
    ['due on the last day', '2024-04-09T07:00', [training], four(9)],
    [
      'done on the last day but one',
      '2024-04-08T09:00',
      [training, ['PRTDIARY', '2024-04-08T08:10']],
      four(9),
    ],
    ['done on the last day', '2024-04-09T09:00', [training, ['PRTDIARY', '2024-04-09T08:10']], []],
    ['after the last day', '2024-04-10T07:00', [training], []],
    ['without training', '2024-03-12T07:00', [], []],
  ])('%s', async (_case, now, completed, expected) => {
    expect(await alarmsAt(now, completed)).toEqual(expected);
  });

  it("rings at the subject's own time, over midnight if need be", async () => {
    // The entry with id 2 is the one that counts here, though it comes second. Its reminders run
    // on past midnight, so the last two fall on the 13th.
    chosenTimes = [
      { id: 3, time: '10:00' },
      { id: 2, time: '23:30' },
    ];
    expect(await alarmsAt('2024-03-12T07:00', [training])).toEqual([
      '2000: 12. 23:30:03',
      '2001: 12. 23:45:03',
      '2002: 13. 00:00:03',
      '2003: 13. 00:15:03',
    ]);
  });

  it('keeps its reminders apart when the clock jumps over its time', async () => {
    // 02:30 doesn't exist on this day, as the clock jumps from 02:00 to 03:00, so the first alarm
    // rings at 03:30 and the others follow in steps of 15 minutes. Setting each by its clock time
    // would give 03:30, 03:45, 03:00 and 03:15, out of order.
    chosenTimes = [{ id: 2, time: '02:30' }];
    expect(await alarmsAt('2024-03-31T00:10', [training])).toEqual([
      '2000: 31. 03:30:03',
      '2001: 31. 03:45:03',
      '2002: 31. 04:00:03',
      '2003: 31. 04:15:03',
    ]);
  });
});

/*
 * Fills the tables in which schedules look up their functions by name: two fixed availability
 * answers, and an alarm function that arms one nightly timer for setting all alarms anew.
 * Importing the module is enough to register them.
 */
import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { momentInRange } from './clockTimes';
import type { AvailabilityCallback } from './ScheduleManager';
import { rescheduleAlarms } from './schedule';
import { callAt } from './timer';
import type { AlarmParams } from './types';

const logger = new Logger('schedule');

type SchedulingFunction = (
  schedule: Backbone.Model,
  completedDiaries: Backbone.Collection,
  view: unknown,
  context: unknown,
  callback: AvailabilityCallback,
) => void;

const answering =
  (available: boolean): SchedulingFunction =>
  (_schedule, _completed, _view, _context, callback) =>
    callback(available);

Object.assign(QV.Schedule.schedulingFunctions, {
  checkAlwaysAvailability: answering(true),
  neverAvailable: answering(false),
});

let stopLauncher: (() => void) | undefined;

/** Once a night, between two clock times, every alarm is set anew: alarm functions look no further than a day. */
QV.Schedule.alarmFunctions.addAlwaysApplicationLauncher = (
  _schedule: Backbone.Model,
  { time }: AlarmParams,
): void => {
  const { startTimeRange, endTimeRange } = time as Exclude<AlarmParams['time'], string>;
  const now = new Date();
  // At 23:50 with a range of 01:00 to 02:00, a draw of 01:10 gives 80 minutes. Only this distance
  // is added to Date.now(), because callAt compares with the raw clock, which may differ from the
  // app's time.
  const delay = momentInRange(startTimeRange, endTimeRange, now).getTime() - now.getTime();
  stopLauncher?.();
  stopLauncher = callAt(Date.now() + delay, () => {
    rescheduleAlarms().catch((error) => logger.error('The alarms could not be set anew', error));
  });
};

import { ScheduleManager } from '@/core/schedule/ScheduleManager';
import { Tev } from '../Tev';

const { evaluateSchedule } = ScheduleManager.prototype;

Tev.defeatSchedules = Boolean(Tev.defeatSchedules);

/** A debugger can set `Tev.defeatSchedules`: then every diary is available, at any time and to every role. */
ScheduleManager.prototype.evaluateSchedule = function (schedule, phaseInfo, completed, context, callback) {
  const isDefeated =
    Tev.defeatSchedules && schedule.get('target') && schedule.get('scheduleFunction') !== 'neverAvailable';
  if (isDefeated) callback(true);
  else evaluateSchedule.call(this, schedule, phaseInfo, completed, context, callback);
};

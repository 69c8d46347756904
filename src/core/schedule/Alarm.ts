import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { AlarmManager } from './AlarmManager';
import type { AlarmParams } from './types';

const logger = new Logger('Alarm');

/** The alarm, with its reminders, that belongs to a schedule. */
export class Alarm {
  constructor(readonly schedule: Backbone.Model) {}

  /** Lets the schedule's alarm function set what is due. It may answer late or never, so nobody waits for it. */
  evaluateAlarm(schedule: Backbone.Model, completedDiaries: Backbone.Collection, view: unknown): void {
    const name: string | undefined = schedule.get('alarmFunction');
    if (!name) return;
    const setAlarms = QV.Schedule.alarmFunctions[name];
    if (!setAlarms) {
      logger.error(`Schedule "${schedule.id}" names an unknown alarm function "${name}"`);
      return;
    }
    setAlarms(schedule, schedule.get('alarmParams'), completedDiaries, view, () => {});
  }

  cancelAlarm(): void {
    const params: AlarmParams | undefined = this.schedule.get('alarmParams');
    if (!params) return;
    for (const id of QV.Wrapper.Utils.generateIds(params.id, (params.reminders ?? 0) + 1)) {
      AlarmManager.cancelAlarm(id);
    }
  }
}

QV.Class.Alarm = Alarm;

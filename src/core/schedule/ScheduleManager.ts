import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { COOL } from '../registry';
import { CurrentContext } from '../session/Context';
import { Alarm } from './Alarm';

const logger = new Logger('ScheduleManager');

export type AvailabilityCallback = (available: unknown) => void;

export interface ScheduleContext {
  subject?: Backbone.Model | null;
  visit?: Backbone.Model | null;
}

/** Decides whether a schedule's target is available now, and keeps the schedule's alarms in step with that. */
export class ScheduleManager {
  evaluateSchedule(
    schedule: Backbone.Model,
    phaseInfo: { phase: number } | undefined,
    completedDiaries: Backbone.Collection,
    context: ScheduleContext,
    callback: AvailabilityCallback,
  ): void {
    const roles: string[] = schedule.get('scheduleRoles') ?? ['subject'];
    const role = CurrentContext().role ?? 'subject';
    // Somebody else's dashboard says nothing about the subject's alarms, so they stay as they are.
    if (!roles.includes(role) || !COOL.getClass('Utilities').checkSchedulePlatform(schedule)) {
      callback(false);
      return;
    }
    const alarm = new Alarm(schedule);
    if (phaseInfo && !this.isScheduleInPhase(schedule, phaseInfo.phase)) {
      alarm.cancelAlarm();
      callback(false);
      return;
    }
    const view = QV.router?.view();
    alarm.evaluateAlarm(schedule, completedDiaries, view);
    const isAvailable = QV.Schedule.schedulingFunctions[schedule.get('scheduleFunction')];
    if (!isAvailable) {
      logger.error(
        `Schedule "${schedule.id}" names an unknown function "${schedule.get('scheduleFunction')}"`,
      );
      callback(false);
      return;
    }
    isAvailable(schedule, completedDiaries, view, context, callback);
  }

  /** A schedule names phases; the subject's phase is a code. */
  isScheduleInPhase(schedule: Backbone.Model, phase: number): boolean {
    const names: string[] | undefined = schedule.get('phase');
    return !names || names.some((name) => QV.StudyDesign.studyPhase[name] === phase);
  }
}

QV.Class.ScheduleManager = ScheduleManager;

/*
 * Decides whether a diary or indicator is available and reports it through the callback. The
 * checks run in a fixed order: role and platform, a known scheduling function, screenshot mode,
 * phase, and last the alarm with the scheduling function. Each refusal ends the evaluation, so the
 * order also decides whether the alarm is touched.
 */
import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { COOL } from '@/core/registry';
import { Alarm } from '@/core/schedule/Alarm';
import {
  type AvailabilityCallback,
  type ScheduleContext,
  ScheduleManager,
} from '@/core/schedule/ScheduleManager';
import { CurrentContext } from '@/core/session/Context';
import { Utilities } from '@/core/Utilities';
import { isScreenshotMode } from '../utilities/deviceStatusUtils';

const logger = new Logger('Tev_ScheduleManager');

const isLogin = (view?: { id?: unknown }): boolean => view?.id === 'login-view';

/** An indicator is an icon of the sign-in screen or the dashboard; anything else has no place of its own. */
function isShownOn(view: { id?: unknown } | undefined, target: Record<string, unknown>): unknown {
  if (target.objectType !== 'indicator') return true;
  // Without flags an indicator shows on the dashboard but not at sign-in; any view other than
  // `login-view` counts as the dashboard.
  const { showOnLogin = false, showOnDashboard = true } = target;
  return isLogin(view) ? showOnLogin : showOnDashboard;
}

/** For studies that show indicators or take screenshots of every diary. No schedule service uses it by itself. */
export class Tev_ScheduleManager extends ScheduleManager {
  override evaluateSchedule(
    schedule: Backbone.Model,
    phaseInfo: { phase: number } | undefined,
    completedDiaries: Backbone.Collection,
    context: ScheduleContext,
    callback: AvailabilityCallback,
  ): void {
    const { scheduleRoles = ['subject'], scheduleFunction, target } = schedule.attributes;
    const isAvailable = QV.Schedule.schedulingFunctions[scheduleFunction];
    const alarm = new Alarm(schedule);
    logger.info(`Evaluating schedule for ${schedule.id}`);
    const isForPlatform = COOL.getClass('Utilities', Utilities).checkSchedulePlatform(schedule);
    if (!scheduleRoles.includes(CurrentContext().role) || !isForPlatform) {
      callback(false);
    } else if (!isAvailable) {
      logger.error(`Missing schedule function in schedule configuration id: ${schedule.id}`);
      callback(false);
    } else if (isScreenshotMode()) {
      // Phase and scheduling function aren't consulted here, and the alarm is neither evaluated
      // nor cancelled.
      callback(isShownOn(QV.router.controllers.application.view, target));
    } else if (phaseInfo && !this.isScheduleInPhase(schedule, phaseInfo.phase)) {
      alarm.cancelAlarm();
      callback(false);
    } else {
      const view = QV.router.view();
      // Comes before the visibility test, so that an indicator hidden on this view still has its
      // alarm evaluated.
      alarm.evaluateAlarm(schedule, completedDiaries, view);
      // The scheduling function takes over the callback and has to answer it.
      if (isShownOn(view, target)) isAvailable(schedule, completedDiaries, view, context, callback);
      else callback(false);
    }
  }
}

QV.Class.Tev_ScheduleManager = Tev_ScheduleManager;

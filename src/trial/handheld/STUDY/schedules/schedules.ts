import type Backbone from 'backbone';
import { QV } from '@/application';
import type { AvailabilityCallback } from '@/core/schedule/ScheduleManager';
import { DIARY_DAYS, daysSinceLast } from './diaryPeriod';

/** The training is offered until it has been completed once. */
function checkCompletedOnce(
  _schedule: Backbone.Model,
  completedQuestionnaires: Backbone.Collection,
  _parentView: unknown,
  _context: unknown,
  callback: AvailabilityCallback,
): void {
  callback(!completedQuestionnaires.findWhere({ questionnaire_id: 'HHTrainingModule' }));
}

/** The daily diary is offered once a calendar day within its period. */
function checkDailyDiary(
  _schedule: Backbone.Model,
  completedQuestionnaires: Backbone.Collection,
  _parentView: unknown,
  _context: unknown,
  callback: AvailabilityCallback,
): void {
  const now = new Date();
  const sinceTraining = daysSinceLast('HHTrainingModule', completedQuestionnaires, now);
  const isDoneToday = daysSinceLast('PRTDIARY', completedQuestionnaires, now) === 0;
  callback(sinceTraining !== undefined && sinceTraining < DIARY_DAYS && !isDoneToday);
}

Object.assign(QV.Schedule.schedulingFunctions, { checkCompletedOnce, checkDailyDiary });

import type Backbone from 'backbone';
import { QV } from '@/application';
import type { AvailabilityCallback } from '@/core/schedule/ScheduleManager';
import { daysUntilDue, isDiaryDay } from './diaryPeriod';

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
  callback(
    isDiaryDay(completedQuestionnaires, now) && daysUntilDue('PRTDIARY', completedQuestionnaires, now) === 0,
  );
}

Object.assign(QV.Schedule.schedulingFunctions, { checkCompletedOnce, checkDailyDiary });

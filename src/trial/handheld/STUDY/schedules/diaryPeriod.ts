import type Backbone from 'backbone';
import { dateDiffInDays, parseDateTimeIsoNoOffset } from '@/Tev_Core/common/utilities/DateTimeUtils';

/** The daily diary is kept on the day of the training and the 30 days after it. */
const DIARY_DAYS = 31;

const latest = (questionnaireId: string, completedDiaries: Backbone.Collection): Backbone.Model | undefined =>
  completedDiaries.where({ questionnaire_id: questionnaireId }).at(-1);

/**
 * Calendar days since a completed diary was started, by the calendar of the place where that was. Not a number when
 * its date can't be read.
 */
const daysSince = (diary: Backbone.Model, now: Date): number =>
  dateDiffInDays(now, parseDateTimeIsoNoOffset(diary.get('lastStartedDate')));

/** Whether the daily diary is kept so many days from now. */
export function isDiaryDay(completedDiaries: Backbone.Collection, now: Date, daysAhead = 0): boolean {
  const training = latest('HHTrainingModule', completedDiaries);
  return training !== undefined && daysSince(training, now) + daysAhead < DIARY_DAYS;
}

/** Days until the next diary of a daily kind is due: none while today's is missing. */
export function daysUntilDue(
  questionnaireId: string,
  completedDiaries: Backbone.Collection,
  now: Date,
): number {
  const last = latest(questionnaireId, completedDiaries);
  if (!last) return 0;
  const days = daysSince(last, now);
  // Whoever flies west over midnight may have tomorrow's behind her. A start still ahead is that of a wrong clock.
  const isDone = days === 0 || (days < 0 && new Date(last.get('lastStartedDate')) <= now);
  return isDone ? 1 - days : 0;
}

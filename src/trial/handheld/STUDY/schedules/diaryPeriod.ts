import type Backbone from 'backbone';
import { dateDiffInDays } from '@/Tev_Core/common/utilities/DateTimeUtils';

/** The daily diary is kept on the day of the training and the 30 days after it. */
export const DIARY_DAYS = 31;

/**
 * Calendar days since the latest completed diary of a kind was started: not a number when its date can't be
 * read, undefined when there is none.
 */
export function daysSinceLast(
  questionnaireId: string,
  completedDiaries: Backbone.Collection,
  now: Date,
): number | undefined {
  const last = completedDiaries.where({ questionnaire_id: questionnaireId }).at(-1);
  return last && dateDiffInDays(now, new Date(last.get('lastStartedDate')));
}

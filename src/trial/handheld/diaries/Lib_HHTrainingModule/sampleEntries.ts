/*
 * Builds two ready-made entries for the practice loop, each with answers for loop screens 3, 4 and
 * 5. The dates are reckoned at each call, so a later call gives fresh objects that follow the
 * calendar.
 */
import type { LoopAnswer, LoopInstance } from '@/Tev_Core/common/engines/loopInstance';
import { loopingStatus } from '@/Tev_Core/common/engines/loopingStatus';
import { formatDateTime } from '@/Tev_Core/common/utilities/DateTimeUtils';

const answer = (
  screen: string,
  value: string,
  displayValue: string,
  fields: Pick<LoopAnswer, 'status' | 'consideredForReviewScreen' | 'dataType'>,
): LoopAnswer => ({
  questionID: `HHTrainingModule_180_${screen}_q1`,
  questionIT: `HHTrainingModule_180_${screen}_q1`,
  localOnly: true,
  value,
  displayValue,
  ...fields,
});

/**
 * For LOOP4 the value and the text on display differ, as with '1' and '100'; the date uses one
 * text for both.
 */
function sampleEntry(
  uniqueIDForView: string,
  daysAgo: number,
  value: string,
  displayValue: string,
): LoopInstance {
  const date = new Date();
  // setDate crosses month ends: on the 1st, one day ago asks for day 0, the last day of the month
  // before.
  date.setDate(date.getDate() - daysAgo);
  date.setHours(11, 0);
  const dateTime = formatDateTime(date);
  const shown = { status: loopingStatus.STATUS_BEFORE_DISPLAYED, consideredForReviewScreen: true };
  return {
    uniqueIDForView,
    historical: true,
    questionObjs: [
      answer('LOOP3', dateTime, dateTime, { ...shown, dataType: 'dateTime' }),
      answer('LOOP4', value, displayValue, { ...shown, dataType: 'value' }),
      answer('LOOP5', '', '', { consideredForReviewScreen: false, dataType: 'value' }),
    ],
  };
}

/** Entries of today and yesterday, as if the subject had made them earlier. */
export const sampleEntries = (): LoopInstance[] => [
  sampleEntry('0000000000000', 0, '1', '100'),
  sampleEntry('111111111111', 1, '2', '200'),
];

/*
 * Merges the study design fragments of the four diaries into one, so a new diary takes effect only
 * when added here.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import addUser from './addUserHH';
import raterTraining from './raterTrainingHH';
import timeConfirmation from './timeConfHH';
import transcriptionReportDate from './transReportHH';

export default mergeObjects<{ studyDesign: StudyDesignFragment }>(
  addUser,
  raterTraining,
  timeConfirmation,
  transcriptionReportDate,
);

/*
 * Merges the study design fragments of the training module and the symptom diary into one.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import trainingModule from './Lib_HHTrainingModule';
import symptomDiary from './PRTDIARY';

export default {
  studyDesign: mergeObjects<StudyDesignFragment>(trainingModule.studyDesign, symptomDiary.studyDesign),
};

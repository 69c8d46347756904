/*
 * Merges the study's design, schedules, scheduling functions and rules into one design fragment.
 * The alarms and tools are imported only for their side effects.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import './alarms';
import './ZelTools';
import rules from './handheld_study-rules';
import scheduleRecords from './handheld_study-schedules';
import schedulingFunctions from './schedules';
import studyDesign from './study-design';

export default {
  studyDesign: mergeObjects<StudyDesignFragment>(studyDesign, scheduleRecords, schedulingFunctions, rules),
};

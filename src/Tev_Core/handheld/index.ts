/*
 * Merges the handheld's own study design, rules and late bindings with its diaries; the bare
 * imports are there for what they register.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import './trainer';
import './views';
import './action';
import lateBinding from './lateBinding';
import rules from './rules';
import studyDesign from './study-design';
import diaries from './Tev_CoreDiaries';

export default mergeObjects<{ studyDesign: StudyDesignFragment }>(
  { studyDesign: mergeObjects(studyDesign, rules, lateBinding) },
  diaries,
);

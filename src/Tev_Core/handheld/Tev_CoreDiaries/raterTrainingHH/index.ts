/*
 * Joins the diary's questionnaire and its rule into one study design.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import diary from './diary';
import rules from './rules';

export default { studyDesign: mergeObjects<StudyDesignFragment>(diary, rules) };

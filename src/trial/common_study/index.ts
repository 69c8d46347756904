/*
 * Joins the study's own design and the looping feature into one fragment.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import looping from './looping';
import studyDesign from './study-design';

export default { studyDesign: mergeObjects<StudyDesignFragment>(studyDesign, looping) };

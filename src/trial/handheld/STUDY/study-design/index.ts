/*
 * Merges the handheld's settings, toolbox, rater training and roles with the common study's late
 * bindings into one design fragment.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import lateBinding from '@/trial/common_study/study-design/lateBinding';
import settings from './handheld_study-design';
import raterTraining from './raterTrainingConfig';
import roles from './roles';
import toolbox from './toolbox-config';

export default mergeObjects<StudyDesignFragment>(settings, toolbox, raterTraining, lateBinding, roles);

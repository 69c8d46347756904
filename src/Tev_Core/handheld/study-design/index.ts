/*
 * Combines the handheld defaults with the toolbox settings into the one exported study fragment.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import defaults from './handheld_study-design';
import toolbox from './toolbox-config';

export default mergeObjects<StudyDesignFragment>(defaults, toolbox);

/*
 * Merges the templates and both rule sets of the looping feature. The imports without a name run
 * for their side effects alone.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import './looping-branching';
import './looping-widgets';
import loopingNavigationRules from './looping-rules/loopingNavigationRules';
import loopingRules from './looping-rules/loopingRules';
import templates from './templates';

export default mergeObjects<StudyDesignFragment>(templates, loopingNavigationRules, loopingRules);

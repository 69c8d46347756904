/*
 * Loads the common modules, many of them only for what they register on import, and merges the
 * parts of the study design into one exported fragment.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import './actions';
import './branching';
import './classes';
import './collections';
import './engines';
import './expressions';
import './models';
import './Tev';
import './schedule';
import './utilities';
import './widgets';
import './coreOverrides';
import './deprecatedNames';
import './coolGlobal';
import dynamicText from './dynamicText';
import lateBinding from './lateBinding';
import messages from './messages';
import rules from './rules';
import studyDesign from './study-design';
import templates from './templates';

/**
 * An import without a name adds nothing here; a new fragment must also be passed to this merge.
 */
export default {
  studyDesign: mergeObjects<StudyDesignFragment>(
    studyDesign,
    rules,
    templates,
    messages,
    dynamicText,
    lateBinding,
  ),
};

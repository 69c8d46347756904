/*
 * Loads the module's widgets, texts and stylesheet for their side effects, and merges its
 * definition, messages and rules into one study design fragment.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import './widget';
import './dynamicText';
import './utilities';
import './branching';
import definition from './diary/HHTrainingModule';
import messages from './HHTrainingModuleMessages';
import rules from './rules';
import './HHTrainingModule.css';

export default { studyDesign: mergeObjects<StudyDesignFragment>(definition, messages, rules) };

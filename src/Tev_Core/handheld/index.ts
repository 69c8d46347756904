import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import './trainer';
import './action';
import lateBinding from './lateBinding';
import rules from './rules';
import studyDesign from './study-design';

export default { studyDesign: mergeObjects<StudyDesignFragment>(studyDesign, rules, lateBinding) };

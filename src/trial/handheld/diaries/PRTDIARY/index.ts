/*
 * Merges the diary's records with its rules into one fragment, and imports branch functions,
 * widgets, template and styles for their side effects alone.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import definition from './PRTDIARY';
import rules from './rules';
import './prtBranching';
import './MatrixNumberInput/MatrixNumberInput';
import './MatrixNumberInput/MatrixNumberInputTemplates';
import './MatrixNumberInput/WeightDiary_NumericTextBox';
import './symptomTemplate';
import './PRTDIARY.css';

export default { studyDesign: mergeObjects<StudyDesignFragment>(definition, rules) };

/*
 * Answers whether the subject's phase is the one a branch names. The configured phase is first
 * brought to a code known to the study design, then compared as a number with the subject's. A
 * phase that can't be resolved is logged and gives false, not a rejection.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { BranchRecord } from '@/core/questionnaire/types';
import { readNumber } from './compare';

const logger = new Logger('TevBranching:isCurrentPhase');

/** The code of a phase that is given as code, as the code's text or by name. */
function phaseCode(phase: unknown): number | undefined {
  const { studyPhase } = QV.StudyDesign;
  // Gives undefined, which equals no number and so makes the final comparison false.
  const problem = (message: string): undefined => {
    logger.error(message);
  };
  if (typeof phase !== 'number' && typeof phase !== 'string') {
    return problem(`Supplied phase ${phase} is not a number or string`);
  }
  // A text such as '300' becomes the code 300, while 'TREATMENT' becomes NaN and is looked up by
  // name.
  const code = Number(phase);
  if (Number.isNaN(code)) {
    // Own properties only, or 'constructor' would find something inherited.
    return Object.hasOwn(studyPhase, phase)
      ? studyPhase[phase]
      : problem(`Supplied phase string ${phase} is not a valid studyPhase phase`);
  }
  return Object.values(studyPhase).includes(code)
    ? code
    : problem(
        `Supplied phase ${typeof phase === 'number' ? 'number' : 'string'} ${phase} is not a valid studyPhase code`,
      );
}

/** Whether the subject is in a phase. */
export async function isCurrentPhase(
  { branchParams }: BranchRecord,
  { subject }: BaseQuestionnaireView,
): Promise<boolean> {
  // The subject's phase may be text. With no subject it becomes NaN, which equals nothing.
  return phaseCode(branchParams.phase) === readNumber(subject?.get('phase'));
}

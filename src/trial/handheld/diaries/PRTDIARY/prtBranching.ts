import { QV } from '@/application';
import type { BranchRecord } from '@/core/questionnaire/types';
import { checkWorseningConditions } from '../../STUDY/ZelTools';

/** The advice to call the study doctor, for whoever got worse. */
const adviceOrEnd = (): string => (checkWorseningConditions() ? 'PRTDIARY190' : 'AFFIDAVIT');

/** After the question for other symptoms, whoever has some is asked to note them in the paper diary. */
async function PRTDIARY180_Branching(branchObj: BranchRecord): Promise<true> {
  const [otherSymptoms] = QV.Data.Questionnaire.queryAnswersByIT('OTHRSM1L');
  branchObj.branchTo = otherSymptoms?.get('response') === '1' ? 'PRTDIARY181' : adviceOrEnd();
  return true;
}

async function PRTDIARY181_Branching(branchObj: BranchRecord): Promise<true> {
  branchObj.branchTo = adviceOrEnd();
  return true;
}

Object.assign(QV.Branching.branchFunctions, { PRTDIARY180_Branching, PRTDIARY181_Branching });

/*
 * Registers, under the name that the branch records use, the function that leads back to the
 * start.
 */
import { QV } from '@/application';
import { alwaysBranchBack, type BranchFunction } from '@/Tev_Core/common/branching/branchFunctions';
import { compare } from '@/Tev_Core/common/branching/compare';
import { forgetLoop } from '../loop';

/** Starts the module again, with an empty loop. */
const clearLoopingBranchingBack: BranchFunction = async (branch, view) => {
  // Unless the condition holds, the loop stays as it is.
  if (!(await compare(branch, view))) return false;
  const [answer] = view.queryAnswersByID(branch.branchParams.questionId);
  if (answer?.get('response') === '1') {
    forgetLoop();
    // Reset along with the loop, so the new round doesn't inherit it.
    QV.Data.Questionnaire.oneLoopingInstance = false;
  }
  return alwaysBranchBack(branch, view);
};

QV.Branching.branchFunctions.clearLoopingBranchingBack = clearLoopingBranchingBack;

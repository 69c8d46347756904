import { QV } from '@/application';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { BranchRecord } from '@/core/questionnaire/types';
import { tevIsWeb } from '../expressions/modes';
import { compare } from './compare';
import { isCurrentPhase } from './isCurrentPhase';

/** Says whether a branch is taken. It may change the branch's target. */
export type BranchFunction = (branch: BranchRecord, view: BaseQuestionnaireView) => Promise<boolean>;

export const always: BranchFunction = async () => true;

export const equal: BranchFunction = async (branch, view) => {
  branch.branchParams.operand = '=';
  return compare(branch, view);
};

/**
 * Goes back to a screen that was shown before, and forgets the answers of the one that is left. The target goes
 * from the stack too, since it comes onto it again when it is shown.
 */
export const alwaysBranchBack: BranchFunction = async (branch, view) => {
  const { screenStack } = view;
  if (branch.clearBranchedResponses !== false) {
    const left = view.data.screens.find(({ id }) => id === branch.branchFrom);
    view.resetAnswersSelected((left?.questions ?? []).map(({ id }) => id));
  }
  if (branch.branchParams?.simulateBackButton) {
    screenStack.pop();
    branch.branchTo = screenStack.pop() ?? branch.branchTo;
  } else {
    screenStack.splice(Math.max(0, screenStack.lastIndexOf(branch.branchTo)));
  }
  return true;
};

export const compareBranchBack: BranchFunction = async (branch, view) =>
  (await compare(branch, view)) && alwaysBranchBack(branch, view);

export const equalBranchBack: BranchFunction = async (branch, view) => {
  branch.branchParams.operand = '=';
  return compareBranchBack(branch, view);
};

/** Leaves the diary for the dashboard. */
export const exitDiary: BranchFunction = async (branch, view) => {
  const condition = branch.branchParams?.questionId ? equal : always;
  if (!(await condition(branch, view))) return false;
  if (branch.branchParams?.promptBeforeExit === true) {
    await (view as any).backoutHandler();
    return true;
  }
  QV.security.stopQuestionnaireTimeOut();
  localStorage.setItem('questionnaireToDashboard', 'true');
  const { subject, visit } = view;
  QV.router.flash({ subject, visit });
  QV.router.navigate('dashboard', { trigger: true, replace: true });
  return true;
};

export const isWeb: BranchFunction = () => tevIsWeb();

Object.assign(QV.Branching.branchFunctions, {
  always,
  equal,
  compare,
  alwaysBranchBack,
  equalBranchBack,
  compareBranchBack,
  exitDiary,
  isCurrentPhase,
  isWeb,
});

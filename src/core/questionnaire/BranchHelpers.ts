import type Backbone from 'backbone';
import { QV } from '@/application';
import type { BaseQuestionnaireView } from './BaseQuestionnaireView';
import type { BranchRecord } from './types';

/** The operations of branching, to which a study adds its own. */
export const BranchHelpers: Record<string, any> & { evaluateBranching: typeof evaluateBranching } = {
  evaluateBranching,
};

QV.Branching.Helpers = BranchHelpers;

/**
 * The first branch from a screen whose function says so, or nothing. The functions work on copies, in which they
 * may change the target.
 */
async function evaluateBranching(
  branches: readonly BranchRecord[],
  screenId: string,
  _answers: Backbone.Collection,
  view: BaseQuestionnaireView,
): Promise<BranchRecord | undefined> {
  for (const branch of branches) {
    if (branch.branchFrom !== screenId) continue;
    const copy = { ...branch, ...(branch.branchParams && { branchParams: { ...branch.branchParams } }) };
    if (await takes(copy, view)) return copy;
  }
  return undefined;
}

async function takes(branch: BranchRecord, view: BaseQuestionnaireView): Promise<boolean> {
  const { branchFunction } = branch;
  if (!branchFunction) return true;
  const decide = QV.Branching.branchFunctions[branchFunction];
  if (!decide) throw new Error(`No branch function is registered as "${branchFunction}"`);
  return Boolean(await decide(branch, view));
}

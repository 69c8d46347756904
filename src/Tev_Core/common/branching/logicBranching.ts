/*
 * Lets a branch depend on several branch functions, combined in nested lists. The outer function
 * checks the configuration, evaluateList splits a list into operator and elements, and
 * evaluateElement calls one function or goes back to evaluateList for an inner list. A mistake in
 * the configuration rejects the whole evaluation instead of counting as false.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { BranchRecord } from '@/core/questionnaire/types';
import { readLogicList, resolveNegation } from '../logicList';
import { alwaysBranchBack, type BranchFunction } from './branchFunctions';

const logger = new Logger('TevBranching:logicBranching');

/**
 * The reason is only logged; the rejection itself carries undefined.
 */
function reject(problem: string): Promise<never> {
  logger.error(problem);
  return Promise.reject();
}

/** Calls the function that an element names, with a record of its own. */
async function evaluateElement(
  element: any,
  branch: BranchRecord,
  view: BaseQuestionnaireView,
): Promise<unknown> {
  if (Array.isArray(element)) return evaluateList(element, branch, view);
  // A bare name has no parameters. Null and other values without a branchFunction end in the
  // rejection below.
  const { branchFunction, branchParams } =
    typeof element === 'string' ? { branchFunction: element, branchParams: undefined } : (element ?? {});
  if (typeof branchFunction !== 'string') return reject('An element of evaluate names no branch function');
  const { name, params } = resolveNegation(branchFunction, branchParams, 'negate');
  // An inherited name such as 'constructor' must not pass for a branch function.
  if (!Object.hasOwn(QV.Branching.branchFunctions, name))
    return reject(`There is no branch function "${name}"`);
  const { branchTo, branchFrom } = branch;
  // With a separate record, a function that changes branchTo doesn't redirect the outer branch or
  // its neighbours. The outer one stays reachable as sourceBranchObj.
  const own = { branchTo, branchFrom, branchFunction: name, branchParams: params, sourceBranchObj: branch };
  return QV.Branching.branchFunctions[name](own, view);
}

/** Every element runs, even when the first ones already decide. */
async function evaluateList(
  list: unknown[],
  branch: BranchRecord,
  view: BaseQuestionnaireView,
): Promise<boolean> {
  const { elements, combine } = readLogicList(list);
  if (elements.length === 0) {
    return reject('unable to process this evaluate, encountered an array with 0 actionable elements');
  }
  // The results keep the order of the elements. One rejection rejects the list, even in an OR that
  // another element would satisfy.
  return combine(await Promise.all(elements.map((element) => evaluateElement(element, branch, view))));
}

/** Combines other branch functions with AND and OR. */
export const logicBranching: BranchFunction = async (branch, view) => {
  const { evaluate, branchBack } = branch.branchParams ?? {};
  if (!Array.isArray(evaluate)) {
    return reject('Missing required branchParams.evaluate array, rejecting');
  }
  const holds = await evaluateList(evaluate, branch, view);
  // Going back uses the outer record, so its target and its clearBranchedResponses apply. When the
  // list doesn't hold, the stack stays as it is.
  return holds && branchBack ? alwaysBranchBack(branch, view) : holds;
};

QV.Branching.branchFunctions.logicBranching = logicBranching;

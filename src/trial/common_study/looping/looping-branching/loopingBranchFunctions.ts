/*
 * Adds two branch functions to the app's table as soon as it is imported. Both look up an answer
 * in the questionnaire view and compare it with the branch's value. The equality version only sets
 * the operator and leaves the rest to the general one, so both clear skipped questions in the same
 * way.
 */
import { QV } from '@/application';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { BranchFunction } from '@/Tev_Core/common/branching/branchFunctions';
import { operators } from '@/Tev_Core/common/branching/compare';
import { BaseTevEngine } from '@/Tev_Core/common/engines/BaseTevEngine';
import type { LoopingStorageEngine } from '@/Tev_Core/common/engines/LoopingStorageEngine';

function findResponse({ questionId, IT, IG }: Record<string, any>, view: BaseQuestionnaireView) {
  const repeat = IG && view.getCurrentIGR(IG);
  let answers: ReturnType<typeof view.queryAnswersByIT> = [];
  if (questionId) {
    // A question id takes precedence over IT. With IG only answers of the current repeat count,
    // otherwise those of all repeats.
    answers = IG
      ? view.queryAnswersByQuestionIDAndIGR(questionId, repeat)
      : view.queryAnswersByID(questionId);
  } else if (IT) {
    answers = IG ? view.queryAnswersByITAndIGR(IT, repeat) : view.queryAnswersByIT(IT);
  }
  return answers[0]?.get('response');
}

/** Compares an answer; if that holds, the questions that the branch skips have no value in the current instance. */
export const compareLooping: BranchFunction = async ({ branchParams }, view) => {
  const { loopingEngineName, loopingIG, operand, op, value, skippedQuestionIDs = [] } = branchParams;
  const engine = BaseTevEngine.getInstance<LoopingStorageEngine>(loopingEngineName, loopingIG);
  if (!engine) throw new Error('A looping branch needs loopingEngineName and loopingIG');
  // An operator that isn't in the table counts as a comparison that fails, so nothing is cleared.
  const holds = operators.get(operand || op)?.(findResponse(branchParams, view), value) ?? false;
  if (!holds) return false;
  const index = engine.getCurrentLoopNumber();
  for (const questionID of skippedQuestionIDs) {
    engine.updateValue(questionID, undefined, index);
    engine.updateDisplayValue(questionID, undefined, index);
  }
  return true;
};

export const equalLooping: BranchFunction = (branch, view) => {
  // Replaces any operand the branch has. As operand goes before op, an op in the same parameters
  // has no effect.
  branch.branchParams.operand = '=';
  return compareLooping(branch, view);
};

Object.assign(QV.Branching.branchFunctions, { equalLooping, compareLooping });

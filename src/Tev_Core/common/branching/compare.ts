/*
 * Decides whether a stored answer or a subject attribute stands in a configured relation to a
 * value. The parameters are checked first, then the found value is fetched and handed to an
 * operator from the map. What can't be evaluated is logged and gives false, so the branch isn't
 * taken. The map and readNumber are exported, so changes to them reach beyond this comparison.
 */
import { Logger } from '@/core/log/Logger';
import type { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import type { BranchRecord } from '@/core/questionnaire/types';

const logger = new Logger('TevBranching:compare');

type Operator = (found: unknown, value: unknown) => boolean;

/** A number, truth value or text as a number; anything else isn't one. */
export const readNumber = (value: unknown): number =>
  ['number', 'boolean', 'string'].includes(typeof value) ? Number(value) : Number.NaN;

/**
 * Both sides become numbers first. If one is NaN, the relation is false whichever way it points.
 */
const numeric =
  (holds: (found: number, value: number) => boolean): Operator =>
  (found, value) =>
    holds(readNumber(found), readNumber(value));

/**
 * No conversion here: an answer '1' doesn't equal a configured 1.
 */
const isSame: Operator = (found, value) => found === value;
const differs: Operator = (found, value) => found !== value;

export const operators = new Map<string, Operator>([
  ['==', isSame],
  ['=', isSame],
  ['!=', differs],
  ['<>', differs],
  ['>=', numeric((found, value) => found >= value)],
  ['<=', numeric((found, value) => found <= value)],
  ['>', numeric((found, value) => found > value)],
  ['<', numeric((found, value) => found < value)],
]);

/** The first source that the parameters name decides, even when it has nothing. */
function fetchValue({ questionId, IT, IG, PT }: Record<string, any>, view: BaseQuestionnaireView): unknown {
  if (questionId) {
    logger.trace(`comparing the answer to question ${questionId}`);
    // With a group, just the answer in its current repeat counts; otherwise the first one found
    // for the question is taken.
    const answers = IG
      ? view.queryAnswersByQuestionIDAndIGR(questionId, view.getCurrentIGR(IG))
      : view.queryAnswersByID(questionId);
    return answers[0]?.get('response');
  }
  if (IT) {
    logger.trace(`comparing the answer of item ${IT}`);
    const answers = IG
      ? view.queryAnswersByIGITAndIGR(IG, IT, view.getCurrentIGR(IG))
      : view.queryAnswersByIT(IT);
    return answers[0]?.get('response');
  }
  if (!PT) return undefined;
  logger.trace(`comparing the subject's ${PT}`);
  return view.subject?.get(PT);
}

function evaluate(params: Record<string, any>, view: BaseQuestionnaireView): boolean {
  // The operand wins over op, which equal relies on when it sets operand to '='.
  const operand: string | undefined = params.operand || params.op;
  const cannotEvaluate = (problem: string): false => {
    logger.error(problem);
    return false;
  };
  // Just undefined counts as missing, so null, 0 and '' can be compared with.
  if (params.value === undefined) {
    return cannotEvaluate('value has not been configured, branch cannot be evaluated');
  }
  if (!operand) return cannotEvaluate('operand had not been configured, branch cannot be evaluated');
  const found = fetchValue(params, view);
  // An empty text, 0, false and null end here as well. The result is false even for '!=', so a
  // missing answer never counts as different.
  if (!found) return cannotEvaluate('No fetchedValue found, branch cannot be evaluated');
  const operator = operators.get(operand);
  if (!operator) return cannotEvaluate(`Unknown operand '${operand}' supplied, unable to evaluate`);
  return operator(found, params.value);
}

/** Whether an answer, or an attribute of the subject, stands in a relation to a value. */
export async function compare(
  { branchParams }: Pick<BranchRecord, 'branchParams'>,
  view: BaseQuestionnaireView,
): Promise<boolean> {
  // Puts the evaluation off until the caller has returned, even though nothing in it has to wait.
  await null;
  logger.traceEnter('beginning compare evaluation');
  // Without branchParams the evaluation throws. The finally still closes the trace, and the caller
  // gets a rejection.
  try {
    return evaluate(branchParams, view);
  } finally {
    logger.traceExit('beginning compare evaluation');
  }
}

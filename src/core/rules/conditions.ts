import type { Condition, Expression } from './types';

type FindExpression = (name: string) => Expression | undefined;

/** Whether a rule's condition holds. Lists are read from the left and only as far as needed. */
export async function conditionHolds(
  condition: Condition,
  input: unknown,
  view: unknown,
  find: FindExpression,
): Promise<boolean> {
  if (typeof condition === 'boolean') return condition;
  if (typeof condition === 'function') return ask(condition, input, view);
  if (typeof condition === 'string') {
    const negated = condition.startsWith('!');
    const name = negated ? condition.slice(1) : condition;
    const expression = find(name);
    if (!expression) throw new Error(`No expression is registered as "${name}"`);
    return (await ask(expression, input, view)) !== negated;
  }
  if (Array.isArray(condition)) {
    const any = condition[0] === 'OR';
    const items = any || condition[0] === 'AND' ? condition.slice(1) : condition;
    for (const item of items) {
      if ((await conditionHolds(item, input, view, find)) === any) return any;
    }
    return !any;
  }
  const own = 'input' in condition ? condition.input : input;
  return conditionHolds(condition.expression, own, view, find);
}

/** Only `false` or a rejection says no; an expression that takes `resume` is decided by that call alone. */
async function ask(expression: Expression, input: unknown, view: unknown): Promise<boolean> {
  if (expression.length >= 2) {
    return new Promise((resolve, reject) => {
      const returned = expression.call(view, input, (holds) => resolve(Boolean(holds)));
      if (returned instanceof Promise) returned.catch(reject);
    }).then(Boolean, () => false);
  }
  const answer = expression.call(view, input, () => {});
  if (answer instanceof Promise) {
    return answer.then(
      (value) => value !== false,
      () => false,
    );
  }
  return Boolean(answer);
}

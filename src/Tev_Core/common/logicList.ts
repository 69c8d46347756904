export interface NamedElement {
  name: string;
  params: Record<string, unknown>;
}

/** Splits "AND" or "OR" from the front of a condition's list. Without either, every element must hold. */
export function readLogicList(list: readonly unknown[]): {
  elements: unknown[];
  combine(answers: unknown[]): boolean;
} {
  const hasOperator = list[0] === 'AND' || list[0] === 'OR';
  return {
    elements: list.slice(hasOperator ? 1 : 0),
    combine: (answers) => (list[0] === 'OR' ? answers.some(Boolean) : answers.every(Boolean)),
  };
}

/** The function to call for a name: for one with "!" in front the negating function, which gets the name. */
export function resolveNegation(name: string, params: object | undefined, negator: string): NamedElement {
  return name.startsWith('!')
    ? { name: negator, params: { ...params, toNegate: name.slice(1) } }
    : { name, params: { ...params } };
}

import './actions';

export { fireTrigger } from './fireTrigger';
export { RuleFailure, Ruvex } from './Ruvex';
export type { Action, Condition, Done, Expression, Outcome, Rule, Step } from './types';

import './actions';

export { fireTrigger } from './fireTrigger';
export { Ruvex } from './Ruvex';
export type { Action, Condition, Expression, Outcome, Rule, Step } from './types';

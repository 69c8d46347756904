/** What a rule's step may hand back to the engine and, through it, to the code that fired the trigger. */
export interface Outcome {
  /** True stops the default handling of whoever fired the trigger. */
  preventDefault?: boolean;
  /** True runs no later rule of this trigger. */
  stopRules?: boolean;
}

type Done<T = unknown> = (result?: T) => void;

/** An expression answers with a value or a promise, or takes `resume` and answers through that alone. */
export type Expression = (this: any, input: any, resume: (holds?: unknown) => void) => unknown;

/** An action is finished when it returns, when its promise settles, or when it calls the `done` it takes. */
export type Action = (this: any, input: any, done: Done<any>) => unknown;

export type Condition =
  boolean | string | Expression | { expression: string | Expression; input?: unknown } | Condition[];

export interface Step {
  action: string | Action;
  /** A value, or a function that returns it or, taking `done`, hands it over. */
  data?: unknown;
}

export interface Rule {
  id: string;
  trigger: string | string[];
  /** Higher runs first; 1 when absent. */
  salience?: number;
  evaluate?: Condition;
  resolve?: Step[];
  reject?: Step[];
  /** The older form of a condition and its steps. */
  expression?: Expression;
  actionData?: Array<{ trueAction: Action }>;
}

import { Logger } from '../log/Logger';
import { conditionHolds } from './conditions';
import { settle } from './settle';
import type { Action, Expression, Outcome, Rule, Step } from './types';

const logger = new Logger('Ruvex');

/** The rules, found by id. Rules of equal salience keep the order in which they were added. */
export class RuleSet {
  private readonly rules = new Map<string, Rule>();

  find(id: string): Rule | undefined {
    return this.rules.get(id);
  }

  remove(id: string): void {
    this.rules.delete(id);
  }

  add(rule: Rule): void {
    this.rules.delete(rule.id);
    this.rules.set(rule.id, rule);
  }

  /** The rules that answer a trigger, highest salience first. */
  answering(trigger: string): Rule[] {
    return [...this.rules.values()]
      .filter((rule) =>
        [rule.trigger].flat().some((name) => trigger === name || trigger.startsWith(`${name}/`)),
      )
      .sort((a, b) => (b.salience ?? 1) - (a.salience ?? 1));
  }
}

/** One or more rules of a trigger failed; what the others handed back is kept. */
export class RuleFailure extends Error {
  constructor(
    readonly trigger: string,
    override readonly cause: unknown,
    readonly outcome: Outcome,
  ) {
    super(`A rule of "${trigger}" failed: ${cause instanceof Error ? cause.message : String(cause)}`);
  }
}

/**
 * The rules engine. Code fires triggers; rules registered for them decide, one after the other, whether they
 * apply and run their steps. Actions and expressions are looked up by name when a rule runs.
 */
class RulesEngine {
  readonly rules = new RuleSet();
  private readonly actions = new Map<string, Action>();
  private readonly expressions = new Map<string, Expression>();

  action(name: string, run: Action): void {
    this.actions.set(name, run);
  }

  expression(name: string, evaluate: Expression): void {
    this.expressions.set(name, evaluate);
  }

  /** Runs every rule of a trigger; rejects with a RuleFailure after the last one if any failed. */
  async trigger(name: string, input: any = {}, view?: unknown): Promise<Outcome> {
    const outcome: Outcome = { preventDefault: false };
    let failure: { cause: unknown } | undefined;
    for (const rule of this.rules.answering(name)) {
      try {
        if (await this.run(rule, input, view, outcome)) break;
      } catch (cause) {
        logger.error(`Rule "${rule.id}" on "${name}" failed`, cause);
        failure ??= { cause };
      }
    }
    if (failure) throw new RuleFailure(name, failure.cause, outcome);
    return outcome;
  }

  /** Gives true when the rule stops the later ones. */
  private async run(rule: Rule, input: unknown, view: unknown, outcome: Outcome): Promise<boolean> {
    const condition = rule.evaluate ?? rule.expression ?? true;
    const holds = await conditionHolds(condition, input, view, (name) => this.expressions.get(name));
    const older = rule.actionData?.map(({ trueAction }) => ({ action: trueAction }));
    const steps = (holds ? (rule.resolve ?? older) : rule.reject) ?? [];
    let stop = false;
    for (const step of steps) {
      const result = await this.take(step, input, view);
      if (result?.preventDefault === true) outcome.preventDefault = true;
      if (result?.stopRules === true) stop = true;
    }
    return stop;
  }

  private async take(step: Step, input: unknown, view: unknown): Promise<Outcome | undefined> {
    const run = typeof step.action === 'string' ? this.actions.get(step.action) : step.action;
    if (!run) throw new Error(`No action is registered as "${step.action}"`);
    const data = typeof step.data === 'function' ? await settle(step.data as Action, view, input) : step.data;
    return (await settle(run, view, 'data' in step ? data : input)) as Outcome | undefined;
  }
}

export const Ruvex = new RulesEngine();

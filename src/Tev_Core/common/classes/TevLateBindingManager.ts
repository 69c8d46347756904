/*
 * Applies study configuration that depends on the environment to the running application. The
 * entry point fills in the back end, keeps the configurations whose `env` matches, sorts them,
 * loads their rules, templates and messages, and only then starts their `execute` steps. The rule
 * and template stores are shared, so when two configurations define the same rule id, or the same
 * template name and namespace, the one loaded last wins. Failures while loading or executing are
 * logged and don't reject the promise; a missing environment does.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { MessageRepo } from '@/core/messages';
import type { MessageRecord } from '@/core/messages/types';
import { COOL } from '@/core/registry';
import { type Rule, Ruvex } from '@/core/rules';
import type { TemplateRecord } from '@/core/text/types';
import type { Backend, EnvironmentConfig } from '@/core/transmit/types';

/** What the study adds for the environments that match `env`. */
export interface LateBindingConfig {
  /**
   * Each field named here must equal the environment's; an empty object matches every environment.
   */
  env: Partial<EnvironmentConfig>;
  /** Higher is applied first; 0 when absent. */
  salience?: number;
  rules?: Rule[];
  templates?: TemplateRecord[];
  messages?: MessageRecord[];
  execute?(): unknown;
}

const logger = new Logger('TevLateBindingManager');

/** Applies what depends on the back end, which is known only once an environment has been chosen. */
export class TevLateBindingManager {
  static readonly DEFAULT_BACKEND = 'tessivo';
  static readonly DEFAULT_BACKEND_URL_MATCH = /tessivo/;
  static readonly TRAINER_MODE = 'trainerMode';
  static readonly ALLOWED_BACKEND: Backend[] = ['tessivo', 'colmira', 'trainerMode'];

  static readonly ERR_NO_ENVIRONMENT = 'No environment config supplied';
  static readonly ERR_RULES_ARRAY = 'Expected LateBindingConfig.rules to be an array';
  static readonly ERR_TEMPLATES_ARRAY = 'Expected LateBindingConfig.templates to be an array';
  static readonly ERR_MESSAGES_ARRAY = 'Expected LateBindingConfig.messages to be an array';
  static readonly ERR_ENV_CONFIG_REQUIRED =
    "LateBindingConfig requires an 'env' configuration to match against environment, but none was found.";
  /**
   * Reads `ALLOWED_BACKEND` while the class is initialised, so that field must stay declared above
   * this one.
   */
  static readonly ERR_BACKEND_TARGET_RESTRICTED =
    `When a backend is targeted, LateBindingConfig *must* target one of ${TevLateBindingManager.ALLOWED_BACKEND}`;
  static readonly ERR_LATEBIND_EXECUTION_EXCEPTION = 'Error occurred executing LateBindConfig';
  static readonly ERR_UNEXPECTED = 'unexpected error occurred';

  /** Everything is loaded when this returns; the promise settles after the last `execute`. */
  static processLateBindingConfigs(
    environment: Partial<EnvironmentConfig> | null | undefined,
    lateBindingArray: LateBindingConfig[] = [],
  ): Promise<void> {
    if (!environment) {
      logger.error(this.ERR_NO_ENVIRONMENT);
      return Promise.reject();
    }
    const effective = this.lateBindEnvironment(environment);
    // The reversal matters because the sort is stable: with saliences A 0, B 5, C 0 the order
    // becomes B, C, A. A is loaded last, so among equals the earliest in the array wins a clash of
    // rule ids.
    const configs = lateBindingArray
      .filter((config) => this.matches(config, effective))
      .reverse()
      .sort((a, b) => Number(b.salience ?? 0) - Number(a.salience ?? 0));
    configs.forEach(load);
    return execute(configs);
  }

  /** The environment with the back end that it means when it names none. */
  private static lateBindEnvironment(environment: Partial<EnvironmentConfig>): Partial<EnvironmentConfig> {
    const standard = this.DEFAULT_BACKEND_URL_MATCH.test(environment.url ?? '')
      ? this.DEFAULT_BACKEND
      : this.TRAINER_MODE;
    // `backend` follows the spread so that the derived value replaces an absent one: a URL
    // containing `tessivo` gives `tessivo`, another gives `trainerMode`.
    return { ...environment, backend: environment.backend || standard };
  }

  private static matches(config: LateBindingConfig, environment: Partial<EnvironmentConfig>): boolean {
    const { env } = config;
    if (!env) {
      logger.error(this.ERR_ENV_CONFIG_REQUIRED, config);
      return false;
    }
    if (env.backend && !this.ALLOWED_BACKEND.includes(env.backend)) {
      logger.error(this.ERR_BACKEND_TARGET_RESTRICTED, config);
      return false;
    }
    // Compares with the completed environment, so a target of `trainerMode` also matches one that
    // named no back end and was given that value.
    return Object.entries(env).every(
      ([field, value]) => environment[field as keyof EnvironmentConfig] === value,
    );
  }
}

/**
 * The defaults stand in only for absent lists; a `null` list still reaches `loadList`, which logs
 * it.
 */
function load({ rules = [], templates = [], messages = [] }: LateBindingConfig): void {
  loadList(rules, TevLateBindingManager.ERR_RULES_ARRAY, () => {
    for (const rule of rules) {
      if (Ruvex.rules.find(rule.id)) Ruvex.rules.remove(rule.id);
      Ruvex.rules.add(rule);
    }
  });
  loadList(templates, TevLateBindingManager.ERR_TEMPLATES_ARRAY, () => {
    for (const template of templates) {
      const { name, namespace } = template;
      const known = QV.templates.findWhere({ name, namespace });
      if (known) QV.templates.remove(known);
      QV.templates.add(template);
    }
  });
  loadList(messages, TevLateBindingManager.ERR_MESSAGES_ARRAY, () => MessageRepo.add(...messages));
}

/** A list that can't be loaded costs the configuration only that part. */
function loadList(list: unknown, problem: string, add: () => void): void {
  if (!Array.isArray(list)) {
    logger.error(problem);
    return;
  }
  // Entries added before a failure stay; the rest of this list is skipped and the next lists still
  // load.
  try {
    add();
  } catch (error) {
    logger.error(TevLateBindingManager.ERR_UNEXPECTED, error);
  }
}

/** Runs the configurations' steps one after the other; one that throws ends the chain. */
async function execute(configs: LateBindingConfig[]): Promise<void> {
  // Puts off the first step until the caller's synchronous code has finished.
  await null;
  for (const lateBind of configs) {
    let result: unknown;
    try {
      result = lateBind.execute?.();
    } catch (error) {
      logger.error(TevLateBindingManager.ERR_UNEXPECTED, error);
      // A synchronous throw skips the remaining steps yet still resolves the promise, whereas a
      // rejected result below is logged and the loop goes on.
      return;
    }
    try {
      await result;
    } catch (error) {
      logger.error(TevLateBindingManager.ERR_LATEBIND_EXECUTION_EXCEPTION, { lateBind, error });
    }
  }
}

COOL.add('TevLateBindingManager', TevLateBindingManager);

import { RuleFailure, Ruvex } from './Ruvex';

/**
 * Fires a trigger for the core, whose own work goes on when a study's rule fails (the engine has logged it).
 * Gives true unless a rule asked to prevent the default handling.
 */
export async function fireTrigger(name: string, input?: object, view?: unknown): Promise<boolean> {
  try {
    return (await Ruvex.trigger(name, input, view)).preventDefault !== true;
  } catch (failure) {
    if (failure instanceof RuleFailure) return failure.outcome.preventDefault !== true;
    throw failure;
  }
}

import { ActionQueue } from '@/dataaccess/ActionQueue';
import { LONGEST_WAIT } from './withinTime';

const STORING = 'storing';
const turns = new ActionQueue();

/** Runs a step that no other window may run at the same time; skips it when one does. */
export async function alone(name: string, step: () => Promise<void>): Promise<void> {
  if (!navigator.locks) return step();
  await navigator.locks.request(name, { ifAvailable: true }, (lock) => (lock ? step() : undefined));
}

/**
 * Whoever reads people or forms in order to store them changed takes turns, in all windows: otherwise one would undo
 * what the other has just stored. A turn waits neither for the network nor for another turn. Rejects, without running
 * the step, when a window that hangs keeps its own turn.
 */
export async function inTurn<T>(step: () => Promise<T>): Promise<T> {
  if (!navigator.locks) return turns.run(step);
  const patience = new AbortController();
  const timer = setTimeout(() => patience.abort(), LONGEST_WAIT * 1000);
  return navigator.locks.request(STORING, { signal: patience.signal }, () => {
    clearTimeout(timer);
    return step();
  });
}

/** Takes a turn only when nobody has one. */
export const ifNobodyStores = (step: () => Promise<void>): Promise<void> => alone(STORING, step);

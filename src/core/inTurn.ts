import { ActionQueue } from '@/dataaccess/ActionQueue';
import { LONGEST_WAIT } from './withinTime';

const turns = new ActionQueue();

/**
 * Whoever reads people or forms in order to store them changed takes turns, in all windows: otherwise one would undo
 * what the other has just stored. A turn waits neither for the network nor for another turn. Rejects, without running
 * the step, when a window that hangs keeps its own turn.
 */
export async function inTurn<T>(step: () => Promise<T>): Promise<T> {
  if (!navigator.locks) return turns.run(step);
  const patience = new AbortController();
  const timer = setTimeout(() => patience.abort(), LONGEST_WAIT * 1000);
  return navigator.locks.request('storing', { signal: patience.signal }, () => {
    clearTimeout(timer);
    return step();
  });
}

import type { Action } from './types';

/**
 * Calls an action and waits for its end. One that takes `done` ends when it calls it or when its promise
 * settles, whichever comes first; any other ends with its promise, or at once when it gives none.
 */
export function settle(run: Action, view: unknown, input: unknown): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const returned = run.call(view, input, resolve);
    const isPromise = typeof (returned as PromiseLike<unknown> | undefined)?.then === 'function';
    if (isPromise) (returned as PromiseLike<unknown>).then(resolve, reject);
    else if (run.length < 2) resolve(returned);
  });
}

/*
 * Builds the object through which one collection is used, so that get(7) on the accessor of Order
 * becomes store.get('Order', 7).
 */
import type { Collection, CollectionOptions, Store } from './types';

const OPERATIONS = ['save', 'get', 'remove', 'clear', 'count', 'query', 'all', 'drop'];

/** The store's operations with one collection's name put in front. */
export function collectionAccessor(
  store: Store,
  name: string,
  options: CollectionOptions,
  trace: (...details: unknown[]) => void,
): Collection {
  const operations = OPERATIONS.map((operation) => {
    const call = (...args: unknown[]): unknown => {
      trace(name, operation, args);
      // The method is looked up at each call and keeps the store as its `this`.
      return store[operation](name, ...args);
    };
    return [operation, call];
  });
  return { name, options, installed: false, ...Object.fromEntries(operations) };
}

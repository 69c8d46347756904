import type { StoredRecord } from './types';

/** Settles with the end of the whole transaction: only then is a write safe. */
function completion(transaction: IDBTransaction): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onerror = reject;
    transaction.onabort = reject;
  });
}

export function outcome<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/** Browsers hand over a few hundred records at once, and are much slower with more. */
const PORTION = 250;

/** Every record, in the order of the ids. What the first portion leaves is asked for in one go. */
export async function readAll(records: IDBObjectStore): Promise<StoredRecord[]> {
  const first: StoredRecord[] = await outcome(records.getAll(null, PORTION));
  if (first.length < PORTION) return first;
  const start = first.at(-1)!.id;
  const [count, cursor] = await Promise.all([
    outcome(records.count()),
    outcome(records.openKeyCursor(null, 'prev')),
  ]);
  const last = cursor!.key;
  // Records from elsewhere may have texts for ids, which can't be parted by reckoning.
  if (typeof start !== 'number' || typeof last !== 'number') {
    return first.concat(await outcome(records.getAll(IDBKeyRange.lowerBound(start, true))));
  }
  const portions = Math.ceil((count - PORTION) / PORTION);
  const width = (last - start) / portions;
  const bounds = Array.from({ length: portions }, (_, index) => start + index * width);
  const rest = await Promise.all(
    bounds.map((lower, index) => {
      // The last bound is left open, since the others are rounded.
      const upper = bounds[index + 1];
      const range =
        upper === undefined ? IDBKeyRange.lowerBound(lower, true) : IDBKeyRange.bound(lower, upper, true);
      return outcome<StoredRecord[]>(records.getAll(range));
    }),
  );
  return first.concat(...rest);
}

function abort(transaction: IDBTransaction): void {
  try {
    transaction.abort();
  } catch {
    // The database has given it up already.
  }
}

/** Writes all that `work` asks for, or nothing. Resolves with what `work` gives, once that is safe. */
export async function writeAll<T>(
  database: IDBDatabase,
  collections: string | string[],
  work: (transaction: IDBTransaction) => T | Promise<T>,
  options?: IDBTransactionOptions,
): Promise<T> {
  const transaction = database.transaction(collections, 'readwrite', options);
  const completed = completion(transaction);
  try {
    const [result] = await Promise.all([work(transaction), completed]);
    return result;
  } catch (error) {
    completed.catch(() => {});
    abort(transaction);
    throw error;
  }
}

/** Takes the next ids out of a collection's numbering, and gives the first of them. */
export async function claimIds(records: IDBObjectStore, count: number): Promise<number> {
  const first = (await outcome(records.add({}))) as number;
  const last = first + count - 1;
  records.put({ id: last });
  records.delete(IDBKeyRange.bound(first, last));
  return first;
}

/** New records with their ids: a browser stores these faster than those that it has to number one by one. */
export async function numbered(records: IDBObjectStore, given: StoredRecord[]): Promise<StoredRecord[]> {
  if (given.some(({ id }) => id !== undefined)) return given;
  const first = await claimIds(records, given.length);
  return given.map((record, index) => ({ ...record, id: first + index }));
}

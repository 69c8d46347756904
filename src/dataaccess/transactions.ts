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

/** Every record, in the order of the ids. */
export async function readAll(records: IDBObjectStore): Promise<StoredRecord[]> {
  const all: StoredRecord[] = [];
  let portion: StoredRecord[];
  do {
    const rest = all.length > 0 ? IDBKeyRange.lowerBound(all.at(-1)?.id, true) : undefined;
    portion = await outcome(records.getAll(rest, PORTION));
    all.push(...portion);
  } while (portion.length === PORTION);
  return all;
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

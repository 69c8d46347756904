import { QV } from '@/application';
import { type Collection, DABL, type IndexedDBStore } from '@/dataaccess';
import type { Schema } from './schema';

export const DATA = 'vAzuZA';
export const LOG = 'LogDB';

/** A class of stored records: where they are kept, and in what form. */
export interface StoredClass {
  readonly name: string;
  readonly database: string;
  readonly storage?: string;
  readonly schema: Schema;
}

const stores = new Map<string, IndexedDBStore>();

export const storeName = ({ storage, name }: StoredClass): string => storage ?? name;

/** The one connection to a database. It knows every registered model from the start, so it opens once. */
export function storeOf(database: string): IndexedDBStore {
  const known = stores.get(database);
  if (known) return known;
  const store = DABL({ prefer: 'IndexedDB', name: database }) as IndexedDBStore;
  stores.set(database, store);
  for (const model of Object.values(QV.Model)) {
    if (model.database === database) store.collection(storeName(model));
  }
  return store;
}

export function collectionOf(model: StoredClass): Collection {
  const store = storeOf(model.database);
  store.collection(storeName(model));
  return store[storeName(model)];
}

/** Deletes both databases. The next use makes them anew. */
export async function dropStores(): Promise<void> {
  const dropped = [DATA, LOG].map((database) => storeOf(database).drop());
  stores.clear();
  await Promise.all(dropped);
}

/** The database reports most failures as events, which say nothing once they are logged. */
export function storageError(action: string, reason: any): Error {
  const cause = reason?.target?.error ?? reason;
  return new Error(`${action}: ${cause?.message ?? cause?.type ?? cause}`, { cause });
}

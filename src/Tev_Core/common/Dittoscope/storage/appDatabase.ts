import type { StoredRecord } from '@/dataaccess/types';

/** The app's data, opened beside the app's own connection, which gives way to a deletion. */
const NAME = 'vAzuZA';

/** The records of each object store. */
export type DatabaseContent = Record<string, StoredRecord[]>;

const settled = (transaction: IDBTransaction): Promise<void> =>
  new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error);
  });

/** A database that doesn't exist gets the object stores of the content, if there is one. */
export function openDatabase(content: DatabaseContent = {}): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(NAME);
    request.onupgradeneeded = () => {
      for (const name of Object.keys(content)) {
        request.result.createObjectStore(name, { keyPath: 'id', autoIncrement: true });
      }
    };
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(new Error(`open_vAzuZA error. ${request.error}`));
  });
}

export function deleteDatabase(): Promise<void> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.deleteDatabase(NAME);
    request.onsuccess = () => resolve();
    request.onblocked = () => reject(new Error('Error deleting database. Blocked'));
    request.onerror = () => reject(new Error('Error deleting database.'));
  });
}

export function readStore(database: IDBDatabase, name: string): Promise<StoredRecord[]> {
  return new Promise((resolve, reject) => {
    const request = database.transaction(name).objectStore(name).getAll();
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

export function clearStore(database: IDBDatabase, name: string): Promise<void> {
  const transaction = database.transaction(name, 'readwrite');
  transaction.objectStore(name).clear();
  return settled(transaction);
}

/** Each record has a transaction of its own, so that those before a bad one are kept. */
export async function fillStore(database: IDBDatabase, name: string, records: StoredRecord[]): Promise<void> {
  for (const record of records) {
    const transaction = database.transaction(name, 'readwrite');
    transaction.objectStore(name).add(record);
    await settled(transaction);
  }
}

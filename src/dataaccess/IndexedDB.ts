import { ActionQueue } from './ActionQueue';
import { collectionAccessor } from './collectionAccessor';
import { DABL } from './DABL';
import { RecordSet } from './RecordSet';
import { claimIds, numbered, outcome, readAll, writeAll } from './transactions';
import type { CollectionOptions, SaveResult, Store, StoredRecord, StoreOptions } from './types';

/** A record and the collection that it belongs to. */
export interface Entry {
  collection: string;
  record: StoredRecord;
}

/** A record to remove, or a collection to clear. */
export type Removal = { collection: string; id: number } | { collection: string; clear: true };

const REOPEN_DELAY = 100;

const pause = (): Promise<void> => new Promise((resolve) => setTimeout(resolve, REOPEN_DELAY));

/**
 * Keeps a database as one object store per collection. It is opened by the first operation that needs it, and
 * its version rises whenever a registered collection has no object store yet. The operations run one after
 * another in the order of the calls.
 */
export class IndexedDBStore implements Store {
  [member: string]: any;
  readonly supported = 'indexedDB' in globalThis;
  readonly plugin = 'IndexedDB';
  readonly name: string;
  collections: Record<string, CollectionOptions> = {};
  version?: number;
  openPending = false;
  private readonly debug: boolean;
  private readonly queue = new ActionQueue();
  private connection?: IDBDatabase;
  private wasOpen = false;

  constructor({ name = 'DEFAULT', version, debug = false }: StoreOptions) {
    this.name = name;
    this.version = version;
    this.debug = debug;
  }

  async collection(name: string, options: CollectionOptions = {}): Promise<void> {
    if (name in this) return;
    this.collections[name] = options;
    this[name] = collectionAccessor(this, name, options, (...details) => this.trace(...details));
    if (this.connection) this.queue.run(() => this.reopen());
  }

  save(name: string, records: StoredRecord[]): Promise<SaveResult[]>;
  save(name: string, record: StoredRecord): Promise<number>;
  save(name: string, given: StoredRecord | StoredRecord[]): Promise<number | SaveResult[]> {
    if (Array.isArray(given)) return this.act((database) => this.putAll(database, name, given));
    return this.act((database) => this.put(database, name, given));
  }

  get(name: string, id: number): Promise<StoredRecord | undefined> {
    return this.read(name, (records) => outcome(records.get(id)));
  }

  remove(name: string, id: number): Promise<number> {
    return this.write(name, (records) => records.delete(id)).then(() => id);
  }

  clear(name: string): Promise<void> {
    return this.write(name, (records) => records.clear());
  }

  count(name: string): Promise<number> {
    return this.read(name, (records) => outcome(records.count()));
  }

  async all(name: string): Promise<RecordSet> {
    return new RecordSet(await this.read(name, readAll));
  }

  async query(name: string, filter?: StoredRecord): Promise<RecordSet> {
    return new RecordSet((await this.all(name)).where(filter));
  }

  /**
   * Stores and removes records of several collections, in the order given: all of it, or nothing. Written through to
   * the disk before it resolves.
   */
  async changeTogether(changes: Array<Entry | Removal>): Promise<void> {
    if (changes.length === 0) return;
    const names = [...new Set(changes.map(({ collection }) => collection))];
    const changeAll = (transaction: IDBTransaction): void => {
      for (const change of changes) {
        const records = transaction.objectStore(change.collection);
        if ('record' in change) records.put(this.prepared(change.collection, change.record));
        else if ('clear' in change) records.clear();
        else records.delete(change.id);
      }
    };
    await this.act((database) => writeAll(database, names, changeAll, { durability: 'strict' }));
  }

  /** Ids that the collection gives to nobody else, for records that must name each other before they are stored. */
  reserveIds(name: string, count: number): Promise<number[]> {
    return this.act(async (database) => {
      const first = await writeAll(database, name, (transaction) =>
        claimIds(transaction.objectStore(name), count),
      );
      return Array.from({ length: count }, (_, index) => first + index);
    });
  }

  /** Deletes the whole database. While another connection blocks that, the later operations wait. */
  drop(argument?: unknown): Promise<void> {
    if (argument !== undefined) {
      const reason = `IndexedDB: drop individual collection unimplemented. (${argument}). clear() is supported.`;
      return this.act(() => Promise.reject(reason));
    }
    this.collections = {};
    return new Promise((resolve, reject) => {
      const fail = (event: Event): void => {
        console.error(`IndexedDB: ${this.name}: the database is not deleted (${event.type})`);
        reject(new Error(`The database ${this.name} is not deleted: ${event.type}`));
      };
      const deletion = (): Promise<void> =>
        new Promise((ended) => {
          const request = indexedDB.deleteDatabase(this.name);
          request.onblocked = fail;
          request.onerror = (event) => {
            fail(event);
            ended();
          };
          request.onsuccess = () => {
            resolve();
            ended();
          };
        });
      this.queue.run(deletion);
    });
  }

  close(): void {
    this.connection?.close();
  }

  /** Queues work that needs the database, which is opened first where it isn't yet. */
  private act<T>(work: (database: IDBDatabase) => Promise<T>): Promise<T> {
    return this.queue.run(async () => work(this.connection ?? (await this.open())));
  }

  private read<T>(name: string, work: (records: IDBObjectStore) => Promise<T>): Promise<T> {
    return this.act(async (database) => {
      try {
        return await work(database.transaction(name).objectStore(name));
      } catch (error) {
        console.error(`IndexedDB: ${this.name}: ${name} can't be read`, error);
        throw new Error(`${name} can't be read: ${(error as Error | null)?.message}`);
      }
    });
  }

  private async write(name: string, request: (records: IDBObjectStore) => IDBRequest): Promise<void> {
    await this.act((database) =>
      writeAll(database, name, (transaction) => request(transaction.objectStore(name))),
    );
  }

  private prepared(name: string, record: StoredRecord): StoredRecord {
    return this.collections[name]?.before?.(record) ?? record;
  }

  private async put(database: IDBDatabase, name: string, record: StoredRecord): Promise<number> {
    const request = await writeAll(database, name, (transaction) => {
      const putting = transaction.objectStore(name).put(this.prepared(name, record));
      transaction.commit?.();
      return putting;
    });
    return request.result as number;
  }

  /** One transaction for all. Where it fails as a whole, each record gets its own, so that the good ones are kept. */
  private async putAll(database: IDBDatabase, name: string, given: StoredRecord[]): Promise<SaveResult[]> {
    if (given.length === 0) return [];
    const putOrExplain = (records: IDBObjectStore, record: StoredRecord) => {
      try {
        return records.put(this.prepared(name, record));
      } catch (error) {
        return { error };
      }
    };
    try {
      const requests = await writeAll(database, name, async (transaction) => {
        const records = transaction.objectStore(name);
        return (await numbered(records, given)).map((record) => putOrExplain(records, record));
      });
      return requests.map((request) =>
        'result' in request ? { id: request.result as number } : { error: request.error },
      );
    } catch {
      return this.putEach(database, name, given);
    }
  }

  private async putEach(database: IDBDatabase, name: string, given: StoredRecord[]): Promise<SaveResult[]> {
    const results: SaveResult[] = [];
    for (const record of given) {
      results.push(
        await this.put(database, name, record).then(
          (id) => ({ id }),
          (error) => ({ error }),
        ),
      );
    }
    return results;
  }

  private async open(): Promise<IDBDatabase> {
    const database = await this.request().catch((error) => this.openMoved(error));
    if (Object.keys(this.collections).some((name) => !database.objectStoreNames.contains(name))) {
      this.version = database.version + 1;
      this.wasOpen = true;
      database.close();
      return this.open();
    }
    this.wasOpen = true;
    this.watch(database);
    this.connection = database;
    return database;
  }

  /** While this store had no connection, another may have raised the version beyond the one remembered here. */
  private openMoved(error: DOMException): Promise<IDBDatabase> {
    if (error.name !== 'VersionError' || !this.wasOpen) throw error;
    this.version = undefined;
    return this.request();
  }

  private request(): Promise<IDBDatabase> {
    this.openPending = true;
    const request = indexedDB.open(this.name, this.version);
    request.onupgradeneeded = () => this.createObjectStores(request.result);
    request.onblocked = () => this.trace('waits until other connections close');
    return new Promise<IDBDatabase>((resolve, reject) => {
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(request.error);
    }).finally(() => {
      this.openPending = false;
    });
  }

  private createObjectStores(database: IDBDatabase): void {
    for (const name of Object.keys(this.collections)) {
      if (database.objectStoreNames.contains(name)) continue;
      database.createObjectStore(name, { keyPath: 'id', autoIncrement: true });
    }
  }

  /**
   * Gives way to whoever wants to change the database. After a new version, or when the browser drops the
   * connection, the next operation opens the database as it then is. After a deletion it stays closed: nothing
   * held in memory may reach the database that takes the old one's place.
   */
  private watch(database: IDBDatabase): void {
    const forget = (): void => {
      if (this.connection === database) this.connection = undefined;
      this.version = undefined;
    };
    database.onversionchange = ({ newVersion }) => {
      database.close();
      if (newVersion !== null) forget();
    };
    database.onclose = forget;
  }

  private async reopen(): Promise<void> {
    this.connection?.close();
    this.connection = undefined;
    await pause();
    await this.open().catch((error) =>
      console.error(`IndexedDB: ${this.name}: can't be opened again`, error),
    );
  }

  private trace(...details: unknown[]): void {
    if (this.debug) console.log('IndexedDB:', this.name, ...details);
  }
}

DABL.plugin(
  'IndexedDB',
  (options) => new IndexedDBStore(options),
  () => 'indexedDB' in globalThis,
);

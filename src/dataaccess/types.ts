import type { RecordSet } from './RecordSet';

/** A stored record: named values that survive JSON, under the key `id`. */
export type StoredRecord = Record<string, any>;

export interface CollectionOptions {
  /** Changes a record on its way: before writing in the indexed database, after reading in the SQL one. */
  before?(record: StoredRecord): StoredRecord;
  [option: string]: unknown;
}

export interface StoreOptions {
  /** A plug-in's name, or several in order of preference. */
  prefer?: string | string[];
  name?: string;
  debug?: boolean;
  /** The SQL store writes each statement to the console. */
  showSql?: boolean;
  version?: number;
  database?: unknown;
  size?: unknown;
}

export type SaveResult = { id: number } | { error: unknown };

/** The operations of one collection. */
export interface Collection {
  readonly name: string;
  readonly options: CollectionOptions;
  installed: boolean;
  save(records: StoredRecord[]): Promise<SaveResult[]>;
  save(record: StoredRecord): Promise<number>;
  get(id: number): Promise<StoredRecord | undefined>;
  remove(id: number): Promise<number>;
  clear(): Promise<unknown>;
  count(): Promise<number>;
  query(filter?: StoredRecord): Promise<RecordSet>;
  all(): Promise<RecordSet>;
  /** Always rejects: one collection alone can be cleared, not dropped. */
  drop(): Promise<never>;
}

/** What every store offers. Each registered collection is also a member under its own name. */
export interface Store {
  name: string;
  plugin: string;
  collections: Record<string, CollectionOptions>;
  version?: number;
  collection(name: string, options?: CollectionOptions): Promise<void>;
  save(name: string, records: StoredRecord[]): Promise<SaveResult[]>;
  save(name: string, record: StoredRecord): Promise<number>;
  get(name: string, id: number): Promise<StoredRecord | undefined>;
  remove(name: string, id: number): Promise<number>;
  clear(name: string): Promise<unknown>;
  count(name: string): Promise<number>;
  query(name: string, filter?: StoredRecord): Promise<RecordSet>;
  all(name: string): Promise<RecordSet>;
  drop(argument?: unknown): Promise<void>;
  close(): void;
  [member: string]: any;
}

/*
 * Turns the operations on collections into SQL statements and offers the store to DABL on import.
 * collection() has to come first: it creates the table and then puts an accessor on the store
 * under the collection's name, whose calls lead back to the methods here. Every statement goes
 * through run(), which opens the database at first use and settles with the transaction. Saving
 * turns a record into text; reading parses it, adds the id and applies the collection's before
 * hook.
 */
import { collectionAccessor } from './collectionAccessor';
import { DABL } from './DABL';
import { RecordSet } from './RecordSet';
import { isSqlSupported, openSqlDatabase, type SqlDatabase, type SqlResult } from './sqlDatabase';
import type { CollectionOptions, SaveResult, Store, StoredRecord, StoreOptions } from './types';

/** Stands under a collection's name until its table exists. */
const PENDING = Symbol('table pending');

/**
 * A table name can't be bound as a value, so it is quoted. A quote inside is doubled: a"b becomes
 * "a""b".
 */
const quoted = (name: string): string => `"${name.replaceAll('"', '""')}"`;

/** Keeps a database as one SQL table per collection: each record as JSON text beside its id. */
export class WebSQLStore implements Store {
  [member: string]: any;
  readonly plugin = 'WebSQL';
  readonly name: string;
  collections: Record<string, CollectionOptions> = {};
  private readonly options: StoreOptions;
  private database?: SqlDatabase;

  constructor(options: StoreOptions) {
    this.name = options.name ?? 'DEFAULT';
    this.options = options;
  }

  async collection(name: string, options: CollectionOptions = {}): Promise<void> {
    // drop() goes by this list. A name stays in it even when the creation below fails, which DROP
    // TABLE IF EXISTS copes with.
    this.collections[name] = options;
    // The test also finds inherited members, so a collection can't take the place of a method such
    // as save. The mark set next keeps a second call from sending the same statement during the
    // creation.
    if (name in this) return;
    this[name] = PENDING;
    try {
      await this.run(
        `CREATE TABLE IF NOT EXISTS ${quoted(name)} (id INTEGER PRIMARY KEY AUTOINCREMENT, data BLOB)`,
      );
    } catch (error) {
      // With the mark gone, a later call tries the creation again.
      delete this[name];
      throw error;
    }
    this[name] = collectionAccessor(this, name, options, (...details) => this.trace(...details));
  }

  save(name: string, records: StoredRecord[]): Promise<SaveResult[]>;
  save(name: string, record: StoredRecord): Promise<number>;
  save(name: string, given: StoredRecord | StoredRecord[]): Promise<number | SaveResult[]> {
    // A failed record in a batch becomes an entry in the results, while a single record's failure
    // rejects.
    return Array.isArray(given) ? this.saveEach(name, given) : this.saveOne(name, given);
  }

  /** An empty record when there is none with that id. */
  async get(name: string, id: number): Promise<StoredRecord> {
    const { rows } = await this.run(`SELECT id, data FROM ${quoted(name)} WHERE id = ?`, [id]);
    if (rows.length === 0) return {};
    const row = rows.item(0);
    // The column's id comes last and wins: a record saved with id '7' is read as 7.
    return this.asRead(name, { ...JSON.parse(row.data), id: row.id });
  }

  async all(name: string): Promise<RecordSet> {
    const { rows } = await this.run(`SELECT id, data FROM ${quoted(name)} ORDER BY id`);
    const records = Array.from({ length: rows.length }, (_, index) => {
      const row = rows.item(index);
      // Here an id in the text wins, and the column's id serves records that were saved without
      // one.
      return this.asRead(name, { id: row.id, ...JSON.parse(row.data) });
    });
    return new RecordSet(records);
  }

  async query(name: string, filter?: StoredRecord): Promise<RecordSet> {
    // Filtering happens in memory after the before hook, so a filter can name values that the hook
    // adds, and each query reads the whole table.
    return new RecordSet((await this.all(name)).where(filter));
  }

  async remove(name: string, id: number): Promise<number> {
    await this.run(`DELETE FROM ${quoted(name)} WHERE id = ?`, [id]);
    return id;
  }

  clear(name: string): Promise<SqlResult> {
    return this.run(`DELETE FROM ${quoted(name)}`);
  }

  async count(name: string): Promise<number> {
    return (await this.run(`SELECT COUNT(*) AS count FROM ${quoted(name)}`)).rows.item(0).count;
  }

  /** Drops every registered collection's table. One that can't be dropped stays registered. */
  async drop(argument?: unknown): Promise<void> {
    if (argument !== undefined) {
      // A collection's accessor puts its name in front and so ends up here. The rejection is a
      // plain string, not an Error.
      throw `drop individual collection unimplemented. (${argument}). clear() is supported.`;
    }
    const drops = Object.keys(this.collections).map(async (name) => {
      await this.run(`DROP TABLE IF EXISTS ${quoted(name)}`);
      // Removing the member lets collection() create a table under this name again.
      delete this[name];
      delete this.collections[name];
    });
    // One failure doesn't stop the other drops, and drop() still resolves; run() has logged the
    // cause.
    await Promise.allSettled(drops);
  }

  close(): void {
    this.trace('No close method available for WebSQL');
  }

  private saveEach(name: string, records: StoredRecord[]): Promise<SaveResult[]> {
    const asResult = (record: StoredRecord): Promise<SaveResult> =>
      this.saveOne(name, record).then(
        (id) => ({ id }),
        (error) => ({ error }),
      );
    // The results keep the order of the records, whichever transaction ends first.
    return Promise.all(records.map(asResult));
  }

  private async saveOne(name: string, record: StoredRecord): Promise<number> {
    // Null lets the table choose the number, while an id of 0 is kept. A record that can't become
    // text rejects here, before any statement is sent.
    const values = [record.id ?? null, this.asText(record)];
    const { insertId } = await this.run(
      `INSERT OR REPLACE INTO ${quoted(name)} (id, data) VALUES (?, ?)`,
      values,
    );
    return insertId!;
  }

  private asText(record: StoredRecord): string {
    try {
      return JSON.stringify(record);
    } catch (error) {
      console.error('WebSQL: Unable to stringify', record);
      throw error;
    }
  }

  private asRead(name: string, record: StoredRecord): StoredRecord {
    // The hook is found through the accessor. While PENDING or nothing is there, the record passes
    // unchanged, as it does when the hook returns nothing.
    return this[name]?.options?.before?.(record) ?? record;
  }

  /** Runs one statement in a transaction of its own, and gives its result once that is committed. */
  private run(statement: string, values: unknown[] = []): Promise<SqlResult> {
    if (this.options.showSql) console.log(`WebSQL: ${this.name}: ${statement}`);
    this.database ??= openSqlDatabase(this.name);
    return new Promise((resolve, reject) => {
      let result: SqlResult;
      let cause: unknown;
      const fail = (error: unknown): void => {
        // The transaction's error may say no more than that a callback failed, so the statement's
        // own error goes first.
        console.error(`WebSQL: ${this.name}:`, cause ?? error, 'while executing', statement);
        reject(cause ?? error);
      };
      this.database!.transaction(
        (transaction) => {
          const keep = (_: unknown, given: SqlResult): void => {
            result = given;
          };
          const rollBack = (_: unknown, error: unknown): boolean => {
            cause = error;
            // True makes the database roll back and report to fail(), which rejects with the cause
            // kept here.
            return true;
          };
          transaction.executeSql(statement, values, keep, rollBack);
        },
        fail,
        () => resolve(result),
      );
    });
  }

  private trace(...details: unknown[]): void {
    if (this.options.debug) console.log('WebSQL:', this.name, ...details);
  }
}

DABL.plugin('WebSQL', (options) => new WebSQLStore(options), isSqlSupported);

/** The SQL database of a web view, or of the device's storage plug-in: both have this form. */
export interface SqlDatabase {
  transaction(
    work: (transaction: SqlTransaction) => void,
    failed: (error: unknown) => void,
    done: () => void,
  ): void;
}

export interface SqlTransaction {
  executeSql(
    statement: string,
    values: unknown[],
    done: (transaction: SqlTransaction, result: SqlResult) => void,
    failed: (transaction: SqlTransaction, error: unknown) => boolean,
  ): void;
}

export interface SqlResult {
  /**
   * Set by an insert; saving a record returns it as the record's id.
   */
  insertId?: number;
  rowsAffected: number;
  rows: { length: number; item(index: number): any };
}

interface SqlGlobals {
  cordova?: { platformId?: string };
  sqlitePlugin?: { openDatabase(options: { name: string; location: string }): SqlDatabase };
  openDatabase?(name: string, version: string, description: string, size: number): SqlDatabase;
}

/**
 * Its members are read at each call, so a plug-in that appears after this module has loaded is
 * still found.
 */
const native = globalThis as SqlGlobals;
const ESTIMATED_SIZE = 2 * 1024 * 1024;

/**
 * Without cordova no platform matches, and the web view's own database is used.
 */
const usesPlugin = (): boolean => ['ios', 'windows'].includes(native.cordova?.platformId ?? '');

export const isSqlSupported = (): boolean => usesPlugin() || typeof native.openDatabase === 'function';

export function openSqlDatabase(name: string): SqlDatabase {
  // Call this only where isSqlSupported() gives true: in a browser without openDatabase the second
  // branch throws a TypeError.
  return usesPlugin()
    ? native.sqlitePlugin!.openDatabase({ name, location: 'default' })
    : native.openDatabase!(name, '1.0', 'DABL Database', ESTIMATED_SIZE);
}

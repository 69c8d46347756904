/*
 * Takes a snapshot of the app's localStorage entries and IndexedDB records as one JSON text, keeps
 * such texts by name in a single localStorage entry, and writes one back over the current data. A
 * backup opens the database, reads its stores and then saves the text; a restore parses the text,
 * rebuilds or empties the database, refills both storages and reloads the app. `dbNames`, filled
 * when the database opens, tells a backup what to read and a restore what to empty. Imported files
 * are validated first and end in the same named entry.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { MessageRepo } from '@/core/messages';
import { COOL } from '@/core/registry';
import { TimeTravel } from '@/TimeTravel';
import {
  clearStore,
  type DatabaseContent,
  deleteDatabase,
  fillStore,
  openDatabase,
  readStore,
} from './appDatabase';
import { DittoscopeScriptsManager } from './DittoscopeScriptsManager';
import {
  deleteFileIfWrappedUtil,
  downloadToFileUtil,
  fileNameOf,
  tryShareIfWrappedUtil,
  writeToFileIfWrappedUtil,
} from './files';
import { importFiles } from './importFiles';
import { isRecord, readEntries, writeEntries } from './namedEntries';

/** Everything that the app has stored. */
interface State {
  localStorage: Record<string, string>;
  data: DatabaseContent;
}

interface StateFile {
  stateName: string;
  /** The state, or its text. */
  stateObj: unknown;
}

interface RestoreOptions {
  /** Builds the database anew; otherwise its object stores are emptied and refilled. */
  resetDb?: boolean;
  /** Object stores to leave alone. */
  skipDbs?: string[];
}

const logger = new Logger('StateManager');

/**
 * The order matters: the search stops at the first test that fails, and the later ones rely on
 * `data` being a record. The number `5` fails the first test, while `Object.hasOwn` would throw if
 * `null` got as far as the second.
 */
const tests: Array<[message: string, passes: (data: any) => boolean]> = [
  ['File is missing a "stateName" key', (data) => isRecord(data) && Object.hasOwn(data, 'stateName')],
  ['File is missing a "stateObj" key', (data) => Object.hasOwn(data, 'stateObj')],
  [
    'The stateName in this file is not defined',
    ({ stateName }) => typeof stateName === 'string' && stateName.trim() !== '',
  ],
  ['The stateObj in this file is undefined', ({ stateObj }) => stateObj !== undefined && stateObj !== null],
];

/** Saves all that the app has stored under a name, and brings it back. Make a new manager for each operation. */
export class StateManager {
  static readonly storageKey = '___Backup___';
  static readonly autosaveStateName = '__Autosave__';

  /**
   * Has to stay ahead of `curBackup`, whose initial value is taken from these names. It is read
   * once, so what another manager stores later doesn't show up here.
   */
  backups = readEntries<string>(StateManager.storageKey);
  /** The state that `Restore` restores. */
  curBackup: string | undefined = this.getStatesNamesArray()[0];
  /** The object stores of the database as it was last opened. */
  dbNames: string[] = [];

  constructor() {
    if (!('indexedDB' in globalThis)) {
      this.log('Your browser does not support a stable version of IndexedDB.', 'error');
    }
  }

  /**
   * Answers with the name as it stands in the file, untrimmed. A name that passes is never blank,
   * so callers can test the answer for truth.
   */
  static validateState(data: unknown): string | false {
    const failed = tests.find(([, passes]) => !passes(data));
    if (!failed) return (data as StateFile).stateName;
    logger.warn(failed[0]);
    return false;
  }

  static importStateFiles(
    input: HTMLInputElement | null,
    callback: (success: boolean) => void,
  ): Promise<void> {
    return importFiles(input, importState, callback);
  }

  /**
   * A failed validation is only logged; the caller gets the object all the same.
   */
  static jsonOutputObjFormatter(stateName: string, stateObj: unknown): StateFile {
    const file = { stateName, stateObj };
    if (!StateManager.validateState(file)) {
      logger.error(`Validation failed on the State object: ${stateName}`);
    }
    return file;
  }

  static generateFileName(stateName: string): string {
    if (!stateName) throw new Error('stateName must be provided');
    return fileNameOf('STATE', stateName);
  }

  static downloadToFile(stateName: string, stateObj: unknown): unknown {
    return downloadToFileUtil(
      StateManager.generateFileName(stateName),
      StateManager.jsonOutputObjFormatter(stateName, stateObj),
    );
  }

  static writeToFileIfWrapped(stateName: string, obj: unknown): Promise<unknown> {
    return writeToFileIfWrappedUtil(StateManager.generateFileName(stateName), obj);
  }

  static tryShare(
    stateName: string,
    onShareSuccess: (result: unknown) => void,
    onShareError: (error: unknown) => void,
  ): Promise<void> {
    return tryShareIfWrappedUtil(
      StateManager.generateFileName(stateName),
      onShareSuccess,
      onShareError,
      'Tev_AUTOMATION_SHARE_STATE_MESSAGE',
      'Tev_AUTOMATION_SHARE_STATE_SUBJECT',
    );
  }

  checkBackupExists(name: string): string | undefined {
    return this.backups[name];
  }

  getState(name: string): string | undefined {
    return this.backups[name];
  }

  getStateCount(): number {
    return this.getStatesNamesArray().length;
  }

  /**
   * Names that look like whole numbers come first, in ascending order, then the others as they
   * were added: `b`, `7`, `a` gives `7`, `b`, `a`. The first one is what a new manager restores by
   * default.
   */
  getStatesNamesArray(): string[] {
    return Object.keys(this.backups);
  }

  setBackup(key: string, value: string): void {
    this.backups[key] = value;
    this.saveBackups();
  }

  deleteBackup(key: string): void {
    delete this.backups[key];
    this.saveBackups();
  }

  saveBackups(): void {
    writeEntries(StateManager.storageKey, this.backups);
  }

  /**
   * Removes the file alone; the entry in `backups` is left to `deleteBackup`.
   */
  deleteStateFileFromAppStorage(stateName: string, callback: (success: boolean) => void): Promise<void> {
    return deleteFileIfWrappedUtil(StateManager.generateFileName(stateName), callback);
  }

  setCurData(key: string): void {
    this.curBackup = key;
  }

  log(text: string, type?: 'error' | 'warn'): void {
    logger[type ?? 'info'](text);
  }

  /**
   * Rejects with the bare message instead of the error, so that `Restore` logs "Restore Failed:
   * Error deleting database. Blocked" without a second "Error:" in it.
   */
  delete_vAzuZA(): Promise<void> {
    return deleteDatabase().catch((error: Error) => {
      this.log(error.message, 'error');
      throw error.message;
    });
  }

  /**
   * Must come before `readAll` and `refill`, which work from the `dbNames` set here. The config
   * counts only when the database doesn't exist yet: its store names then become the object
   * stores.
   */
  async open_vAzuZA(config?: State): Promise<IDBDatabase> {
    const database = await openDatabase(config?.data);
    this.dbNames = [...database.objectStoreNames];
    return database;
  }

  clearDB(db: IDBDatabase, dbName: string): Promise<void> {
    return clearStore(db, dbName);
  }

  /** Always resolves; with false when no state was stored. */
  async Backup(newName: string): Promise<boolean> {
    const name = newName.trim();
    if (!name) {
      this.log('Backup name must not be blank.', 'error');
      return false;
    }
    this.log('Attempting Backup');
    let database: IDBDatabase | undefined;
    let isStored = false;
    try {
      database = await this.open_vAzuZA();
      const state: State = { localStorage: storedEntries(), data: await this.readAll(database) };
      // Read again, since another manager may have changed the store meanwhile.
      this.backups = readEntries(StateManager.storageKey);
      // A state of the same name is overwritten here, whereas an import refuses it. `isStored` is
      // set right after, so a file that can't be written later is logged but doesn't turn the
      // answer into false.
      this.setBackup(name, JSON.stringify(state, null, 2));
      isStored = true;
      this.setCurData(name);
      this.log('Backup Complete');
      if (QV.Wrapper.isWrapped) {
        await StateManager.writeToFileIfWrapped(name, StateManager.jsonOutputObjFormatter(name, state));
      }
    } catch (error) {
      this.log(`Backup Failed: ${error}`, 'error');
    } finally {
      // A connection left open could block a later deletion of the database.
      database?.close();
    }
    return isStored;
  }

  private async readAll(database: IDBDatabase): Promise<DatabaseContent> {
    const read = async (name: string) => [name, await readStore(database, name)];
    return Object.fromEntries(await Promise.all(this.dbNames.map(read)));
  }

  /** Brings the current state back. True when the app starts anew on it, false when the restore failed. */
  async Restore({ resetDb = true, skipDbs = [] }: RestoreOptions = {}): Promise<boolean> {
    this.log('Attempting Restore');
    TimeTravel.stopTimeTravel();
    let state: State;
    try {
      // With no state chosen, or an unknown name, `undefined` goes into the parser, which throws;
      // the restore ends here with nothing changed.
      state = JSON.parse(this.backups[this.curBackup ?? '']);
    } catch (error) {
      this.log(`Parse Error: ${error}`, 'error');
      return false;
    }
    let database: IDBDatabase | undefined;
    try {
      // Before anything is deleted: a file edited by hand may hold anything.
      if (!isRecord(state?.data) || !isRecord(state.localStorage))
        throw new Error('This is no state of the app');
      if (resetDb) await this.delete_vAzuZA();
      database = await this.open_vAzuZA(resetDb ? state : undefined);
      await this.refill(database, state, skipDbs);
      this.log('Restore Complete');
    } catch (error) {
      this.log(`Restore Failed: ${error}`, 'error');
      return false;
    } finally {
      database?.close();
    }
    if (resetDb) COOL.getClass('Utilities').restartApplication();
    else window.location.assign(`${window.location.pathname}?`);
    return true;
  }

  /**
   * Stores are emptied before they are filled, because `add` rejects a record whose id is already
   * there. A store in `skipDbs` is left out of both steps, so its records stay as they are.
   */
  private async refill(database: IDBDatabase, state: State, skipDbs: string[]): Promise<void> {
    const isWanted = (name: string): boolean => !skipDbs.includes(name);
    await Promise.all(this.dbNames.filter(isWanted).map((name) => this.clearDB(database, name)));
    // The keys are listed in full before the first removal, so removing entries doesn't upset the
    // loop.
    for (const key of appKeys()) localStorage.removeItem(key);
    for (const [key, value] of Object.entries(state.localStorage)) localStorage.setItem(key, value);
    const names = Object.keys(state.data).filter(isWanted);
    await Promise.all(names.map((name) => fillStore(database, name, state.data[name])));
  }
}

/** The key-value entries that belong to the app; scripts and states stay what they are. */
const appKeys = (): string[] =>
  Object.keys(localStorage).filter(
    (key) => key !== StateManager.storageKey && key !== DittoscopeScriptsManager.storageKey,
  );

const storedEntries = (): Record<string, string> =>
  Object.fromEntries(appKeys().map((key) => [key, localStorage.getItem(key)!]));

/**
 * Several files are imported side by side, each with a manager of its own. Nothing is awaited
 * between making the manager and `setBackup`, so no other import can write in between and have its
 * state overwritten.
 */
async function importState(record: unknown): Promise<boolean> {
  const validated = StateManager.validateState(record);
  if (!validated) return false;
  const name = validated.trim();
  const { stateObj } = record as StateFile;
  const manager = new StateManager();
  if (manager.checkBackupExists(name)) {
    await MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_STATE_EXISTS);
    return false;
  }
  // Text is stored as it came, without being parsed; whether it holds a usable state shows only in
  // `Restore`.
  manager.setBackup(name, typeof stateObj === 'string' ? stateObj : JSON.stringify(stateObj));
  if (QV.Wrapper.isWrapped) {
    await StateManager.writeToFileIfWrapped(name, StateManager.jsonOutputObjFormatter(name, stateObj));
  }
  logger.info(`State '${name}' imported`);
  return true;
}

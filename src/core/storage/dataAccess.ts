import { QV } from '@/application';
import type { IndexedDBStore } from '@/dataaccess';
import { Logger } from '../log/Logger';
import { withinTime } from '../withinTime';
import './CoreDBUpgrade';
import { upgradeRecords } from './databaseUpgrade';
import { removeSentForms } from './forms';
import { lStorage } from './lStorage';
import { DatabaseVersion } from './models/DatabaseVersion';
import { Log } from './models/Log';
import { startStoredLog } from './storedLog';
import { collectionOf, DATA, dropStores, type StoredClass, storageError, storeOf } from './stores';

const logger = new Logger('DataAccess');

/** Another window of an older version, or a broken disk, can hold a database back for ever. */
const SECONDS_TO_OPEN = 10;

const TIDIED = 'sentFormsRemoved';

/** The test tool's scripts and saved states outlive a reset of the app. */
const KEPT_ENTRIES = ['__Dittoscope__', '___Backup___'];

function clearKeyValueEntries(): void {
  for (const key of Object.keys(localStorage)) {
    if (!KEPT_ENTRIES.includes(key)) localStorage.removeItem(key);
  }
}

/** The app without a log still keeps diaries; without its data it must not start. */
async function openLog(): Promise<void> {
  try {
    await withinTime(SECONDS_TO_OPEN, collectionOf(Log).count());
    startStoredLog();
  } catch (reason) {
    logger.error('The log is not stored', reason);
  }
}

/** Needed once: this version leaves no sent forms behind. */
async function tidyUp(): Promise<void> {
  if (lStorage.getItem(TIDIED)) return;
  try {
    await removeSentForms();
    lStorage.setItem(TIDIED, 'true');
  } catch (reason) {
    logger.error('Forms that were sent are still stored', reason);
  }
}

/** The app's databases as a whole. Single records go through their models and collections. */
export const dataAccess = {
  get store(): IndexedDBStore {
    return storeOf(DATA);
  },

  /** Opens the databases and brings old records up to date. Rejects when the app's data can't be reached. */
  async open(extraModels: StoredClass[] = []): Promise<void> {
    for (const model of extraModels) collectionOf(model);
    try {
      await withinTime(SECONDS_TO_OPEN, collectionOf(DatabaseVersion).count());
    } catch (reason) {
      throw storageError(`The database ${DATA} can't be opened`, reason);
    }
    await openLog();
    await upgradeRecords();
    await tidyUp();
  },

  /** How many records of a model are stored. */
  count: (name: string): Promise<number> => storeOf(DATA).count(name),

  /** Removes everything that the app has stored; the caller then starts the app again. */
  async wipe(): Promise<void> {
    await dropStores();
    clearKeyValueEntries();
  },
};

QV.dataAccess = dataAccess;

import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { NotifyView, Spinner } from '@/core/messages';
import { escapeHtml } from '@/core/text/escapeHtml';
import { createDirectory, errorHandler, folderLocation, writeFile } from './supportFolder';

const logger = new Logger('DataExtractor');

/** Support staff needs to see who can sign in, not the means to sign in as them. */
const SECRETS = ['password', 'salt', 'secretAnswer'];

const withoutSecrets = (key: string, value: unknown): unknown => (SECRETS.includes(key) ? null : value);

/** Opens the database beside the app's own connection, for the moment that it takes to read the names. */
function objectStoreNames(database: string): Promise<string[]> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open(database);
    request.onerror = () => reject(request.error);
    request.onsuccess = () => {
      logger.operational('Pulling data from tables...');
      resolve([...request.result.objectStoreNames]);
      request.result.close();
    };
  });
}

/** DrelmDBFile_Tue_05_Mar_2024_09_07_03_GMT */
const dumpName = (date: Date): string =>
  `DrelmDBFile_${date.toUTCString().replace(',', '').replace(/[ :]/g, '_')}`;

/** Writes everything that the app has stored into one file for the support staff. */
export const DataExtractor = {
  extractedData: undefined as string | undefined,
  fileName: '',

  createDirectory,
  errorHandler,

  /** The records of one database: JSON text of an object that holds each collection as JSON text again. */
  async extractDataFromDatabase(database = 'vAzuZA'): Promise<string> {
    const extracted: Record<string, string> = {};
    const extract = async (name: string): Promise<void> => {
      const collection = name === 'LastDiary' ? 'LastDiaries' : `${name}s`;
      if (!QV.Collection[collection]) {
        logger.operational(`${collection} is not a Collection and will not be stored`);
        return;
      }
      extracted[name] = JSON.stringify(await new QV.Collection[collection]().fetch(), withoutSecrets);
    };
    await Promise.all((await objectStoreNames(database)).map(extract));
    logger.operational('Finished pulling data...');
    return JSON.stringify(extracted);
  },

  async writeToFile(): Promise<void> {
    let notice: { header: string; body: string };
    try {
      const data = JSON.parse(await DataExtractor.extractDataFromDatabase('vAzuZA'));
      data.LogDB = await DataExtractor.extractDataFromDatabase('LogDB');
      DataExtractor.extractedData = JSON.stringify(data);
      await DataExtractor.createDirectory();
      DataExtractor.fileName = dumpName(new Date());
      await writeFile(DataExtractor.fileName, DataExtractor.extractedData);
      const location = `<span class="overflow-wrap-break">${escapeHtml(folderLocation())}</span>`;
      notice = {
        header: 'Success',
        body: `Data dump file created successfully.<br>It is located here: ${location}`,
      };
    } catch (error) {
      notice = { header: 'Failed', body: escapeHtml((error as Error | undefined)?.message ?? '') };
    }
    await Spinner.hide();
    await new NotifyView().show({ ...notice, ok: 'OK' });
  },
};

QV.Class.DataExtractor = DataExtractor;

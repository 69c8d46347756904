/*
 * Turns records into JSON files and hands them on: as a browser download, or, in the device's
 * shell, as files in the external data folder that can be written, deleted and shared. The device
 * functions first ask `isOnDevice` and do nothing but warn in a browser. They reach a file through
 * `openFile`, which wraps the callbacks of the file plug-in in promises, and their failures go to
 * the log, to an alert or to a callback.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { MessageRepo } from '@/core/messages';
import { getText } from '@/core/text';

interface FileWriter {
  onwriteend: () => void;
  onerror: (error: unknown) => void;
  write(content: Blob): void;
}

interface FileEntry {
  createWriter(success: (writer: FileWriter) => void, failure: (error: FileError) => void): void;
  remove(success: () => void, failure: (error: unknown) => void): void;
}

interface DirectoryEntry {
  getFile(
    name: string,
    options: { create: boolean },
    success: (file: FileEntry) => void,
    failure: (error: FileError) => void,
  ): void;
}

interface FileError {
  code?: number;
}

type Resolve = (
  url: string,
  success: (entry: DirectoryEntry) => void,
  failure: (error: FileError) => void,
) => void;

/** The plug-ins for files and for sharing, which only the device's shell has. */
const device = globalThis as unknown as {
  cordova: { file: { externalDataDirectory: string } };
  resolveLocalFileSystemURL: Resolve;
  plugins?: {
    socialsharing?: {
      share(
        message: string,
        subject: string,
        files: string[],
        url: null,
        success: (result: unknown) => void,
        failure: (error: unknown) => void,
      ): void;
    };
  };
};

const logger = new Logger('Tev Automation');
const NOT_FOUND = 1;
/**
 * A code that isn't listed, such as the 0 that `fsErrorHandler` assumes when an error has none, is
 * logged as "Unknown error".
 */
const ERROR_TEXTS: Record<number, string> = {
  [NOT_FOUND]: 'File not found',
  2: 'Security error',
  7: 'Invalid state',
  9: 'Invalid modification',
  10: 'Storage quota exceeded',
};

/** Says it to the tester, who looks at the screen, and to whoever reads the log. */
export function alertError(text: string, log = logger): void {
  log.error(text);
  window.alert(text);
}

/** A tester's name as a file name: one that an imported file brought along must not lead out of the folder. */
export const fileNameOf = (prefix: 'SCRIPT' | 'STATE', name: string): string =>
  `${prefix}-${name.replace(/[ /\\]/g, '-')}.json`;

export const jsonFormatData = (obj: unknown): string => JSON.stringify(obj, null, '\t');

export const fileContentGenerator = (data: string): Blob =>
  new Blob([data], { type: 'text/plain;charset=utf-8' });

/**
 * Clicks a link that is never put into the page. The object URL must outlive the click, since the
 * browser may still be reading from it; after 60,000 ms, one minute, it is released so that the
 * content doesn't stay in memory.
 */
function saveAs(content: Blob, fileName: string): void {
  const url = URL.createObjectURL(content);
  const link = Object.assign(document.createElement('a'), { href: url, download: fileName });
  link.click();
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}

/** Offers the record as a download of the browser. */
export function downloadToFileUtil(fileName: string, obj: unknown): unknown {
  // This is no more than a warning: the download is tried on the device too.
  if (QV.Wrapper.isWrapped) {
    logger.warn(
      'downloadToFileUtil was called when isWrapped = true. Please use the Share methods when wrapped.',
    );
  }
  try {
    // Success gives `undefined` and failure gives `false`, so compare with `false` rather than
    // testing for truth.
    return saveAs(fileContentGenerator(jsonFormatData(obj)), fileName);
  } catch (error) {
    alertError(`downloadToFileUtil: Save file error: ${error}`);
    return false;
  }
}

export function fsErrorHandler(fileName: string, { code = 0 }: FileError): void {
  if (code === NOT_FOUND) void MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_FILE_NOT_FOUND);
  logger.error(`Error (${fileName}): ${ERROR_TEXTS[code] ?? 'Unknown error'}`);
}

/** In a browser there are no files to work with. */
function isOnDevice(caller: string): boolean {
  if (!QV.Wrapper.isWrapped) logger.warn(`Call to ${caller} when !isWrapped. Operation cancelled.`);
  return QV.Wrapper.isWrapped;
}

const folderUrl = (): string => device.cordova.file.externalDataDirectory;

/**
 * Finds the folder first and the file in it second; either step can reject with the plug-in's
 * error. Without `create` a missing file is such an error, which the delete and share functions
 * use to learn that it isn't there.
 */
async function openFile(fileName: string, create: boolean): Promise<FileEntry> {
  const folder = await new Promise<DirectoryEntry>((resolve, reject) =>
    device.resolveLocalFileSystemURL(folderUrl(), resolve, reject),
  );
  return new Promise((resolve, reject) => folder.getFile(fileName, { create }, resolve, reject));
}

/**
 * Reports the error and throws it again, so the caller's promise rejects and nothing is written.
 */
async function openWriter(fileName: string): Promise<FileWriter> {
  try {
    const file = await openFile(fileName, true);
    return await new Promise((resolve, reject) => file.createWriter(resolve, reject));
  } catch (error) {
    fsErrorHandler(fileName, error as FileError);
    throw error;
  }
}

/**
 * Resolves with `true` once the file is written and with `undefined` in a browser; a failed write
 * rejects.
 */
export async function writeToFileIfWrappedUtil(fileName: string, obj: unknown): Promise<true | undefined> {
  if (!isOnDevice('writeToFileIfWrappedUtil')) return undefined;
  // Made before the file is opened, so that a record that can't be turned into JSON throws before
  // an empty file is created.
  const content = fileContentGenerator(jsonFormatData(obj));
  const writer = await openWriter(fileName);
  await new Promise<void>((resolve, reject) => {
    // A writer that failed reports the end as well, by which time the promise is settled.
    writer.onerror = (error) => {
      logger.info('Write failed:', error);
      reject(error);
    };
    writer.onwriteend = resolve;
    writer.write(content);
  });
  logger.info(`Write of file '${fileName}' completed.`);
  return true;
}

/**
 * Wait for the callback, not for the promise, to learn the outcome: the promise resolves as soon
 * as the removal has been asked for. In a browser the callback isn't called.
 */
export async function deleteFileIfWrappedUtil(
  fileName: string,
  callback: (success: boolean) => void,
): Promise<void> {
  if (!isOnDevice('deleteFileIfWrappedUtil')) return;
  let file: FileEntry;
  try {
    file = await openFile(fileName, false);
  } catch (error) {
    fsErrorHandler(fileName, error as FileError);
    callback(false);
    return;
  }
  file.remove(
    () => callback(true),
    (error) => {
      alertError(`Error: ${error}`);
      callback(false);
    },
  );
}

export async function tryShareIfWrappedUtil(
  fileName: string,
  onShareSuccess: (result: unknown) => void,
  onShareError: (error: unknown) => void,
  messageNls: string,
  _subjectNls: string,
): Promise<void> {
  if (!isOnDevice('tryShareIfWrappedUtil')) return;
  const plugin = device.plugins?.socialsharing;
  if (!plugin) {
    const problem = 'Missing plugin socialsharing';
    logger.error(problem);
    onShareError(problem);
    return;
  }
  try {
    // Opened only to see that the file exists before its path goes to the plug-in.
    await openFile(fileName, false);
  } catch (error) {
    alertError(`File error: ${(error as FileError).code ?? error}`);
    return;
  }
  const message = await getText(messageNls);
  // The file name doubles as the subject. The path is joined without a separator, so the folder's
  // URL has to end in a slash.
  plugin.share(message, fileName, [folderUrl() + fileName], null, onShareSuccess, onShareError);
}

/*
 * Creates a folder in the device's external application storage and writes text files into it
 * through the Cordova file plug-in. step() turns the plug-in's pairs of callbacks into promises,
 * and both exported async functions await their steps in turn. writeFile() resolves the folder
 * without creating it, so createDirectory() must have succeeded on the device before.
 */
import { Logger } from '@/core/log/Logger';

interface FileEntry {
  createWriter(success: (writer: FileWriter) => void, failure: (error: FileError) => void): void;
}

interface FileWriter {
  error?: FileError | null;
  onwriteend: () => void;
  write(content: Blob): void;
}

interface FileError {
  code: number;
}

type GetEntry<T> = (
  name: string,
  options: { create: boolean },
  success: (entry: T) => void,
  failure: (error: FileError) => void,
) => void;

export interface DirectoryEntry {
  getDirectory: GetEntry<DirectoryEntry>;
  getFile: GetEntry<FileEntry>;
}

interface DeviceFiles {
  cordova?: { file?: { externalApplicationStorageDirectory: string } };
  resolveLocalFileSystemURL?(
    url: string,
    success: (entry: DirectoryEntry) => void,
    failure: (error: unknown) => void,
  ): void;
}

const device = globalThis as unknown as DeviceFiles;
const logger = new Logger('DataExtractor');
const FOLDER = 'corvaneSupportDir';

const ERROR_TEXTS: Record<number, string> = {
  1: 'File not found',
  2: 'Security error',
  7: 'Invalid state',
  9: 'Invalid modification',
  10: 'Storage quota exceeded',
};

export function errorHandler(fileName: string, error?: Partial<FileError>): void {
  // Without an error or a code, 0 is looked up, which has no text and gives 'Unknown error'. Code
  // 10 gives 'Storage quota exceeded'.
  logger.error(`Error (${fileName}): ${ERROR_TEXTS[error?.code ?? 0] ?? 'Unknown error'}`);
}

/** One call of the file plug-in. Its failure is logged and goes on under the step's own text. */
async function step<T>(
  failure: string,
  work: (success: (result: T) => void, failed: (error: any) => void) => void,
): Promise<T> {
  try {
    // The work runs as the promise's executor, so an exception inside it, such as a TypeError for
    // an absent plug-in, rejects like a reported failure.
    return await new Promise(work);
  } catch (cause) {
    logger.error(failure);
    throw new Error(failure, { cause });
  }
}

/**
 * Read at each call, since the path comes from the plug-in; it throws where cordova.file is
 * absent.
 */
const storageUrl = (): string => device.cordova!.file!.externalApplicationStorageDirectory;

export const folderLocation = (): string => `${storageUrl()}/${FOLDER}`;

/** Makes sure that the folder exists. Rejects without a reason: the log has it. */
export async function createDirectory(): Promise<void> {
  logger.operational('Creating support directory...');
  try {
    const storage = await step<DirectoryEntry>(
      'Failed to resolve system data directory.',
      (success, failed) => device.resolveLocalFileSystemURL!(storageUrl(), success, failed),
    );
    // With create set, a folder that exists already is no failure, so the function can be called
    // again.
    await step('Failed to create support directory', (success, failed) =>
      storage.getDirectory(FOLDER, { create: true }, success, failed),
    );
  } catch {
    return Promise.reject();
  }
  logger.operational('Created support directory');
}

export async function writeFile(fileName: string, content: string): Promise<void> {
  const folder = await step<DirectoryEntry>(
    'Failed to resolve system URL for support dir.',
    (success, failed) => device.resolveLocalFileSystemURL!(folderLocation(), success, failed),
  );
  // Logs the file's name with the meaning of the error code, then hands the error on to step(),
  // which logs its own text and rejects.
  const explained =
    (failed: (error: FileError) => void) =>
    (error: FileError): void => {
      errorHandler(fileName, error);
      failed(error);
    };
  const file = await step<FileEntry>('Failed to get file for the support dir.', (success, failed) =>
    folder.getFile(fileName, { create: true }, success, explained(failed)),
  );
  const writer = await step<FileWriter>('Failed to write out data file.', (success, failed) =>
    file.createWriter(success, explained(failed)),
  );
  await step<void>('Write of file failed.', (success, failed) => {
    // The end of writing is reported after success and failure alike, so writer.error decides. The
    // handler is set before write() so that the end can't be missed.
    writer.onwriteend = () => (writer.error ? explained(failed)(writer.error) : success());
    writer.write(new Blob([content], { type: 'text/plain' }));
  });
  logger.operational('Write of file completed.');
}

import { QV } from '@/application';
import type { BundleRecord } from '@/core/text/types';
import { withinTime } from '@/core/withinTime';

/** seconds; a file that the device hasn't handed over by then never comes */
const LONGEST_READ = 3;

/** What the device's file-system plug-in adds to the page. */
interface DeviceFiles {
  cordova: { file: { documentsDirectory: string; externalRootDirectory: string } };
  resolveLocalFileSystemURL(
    url: string,
    found: (folder: FileSystemDirectoryEntry) => void,
    failed: (error: unknown) => void,
  ): void;
}

async function bundleFolder(): Promise<FileSystemDirectoryEntry> {
  const { cordova, resolveLocalFileSystemURL } = globalThis as unknown as DeviceFiles;
  const { documentsDirectory, externalRootDirectory } = cordova.file;
  const base = QV.Wrapper.isIOS() ? documentsDirectory : `${externalRootDirectory}Download/`;
  return new Promise((resolve, reject) => resolveLocalFileSystemURL(`${base}nls`, resolve, reject));
}

/** A language bundle in the device's folder for such files. */
export interface BundleFile {
  /** From the folder on, "nls/name.json". */
  name: string;
  /** Rejects when the file can't be read or isn't a record in JSON. */
  read(): Promise<BundleRecord>;
}

const fileOf = (entry: FileSystemFileEntry): Promise<File> =>
  new Promise((resolve, reject) => entry.file(resolve, reject));

async function readBundle(entry: FileSystemFileEntry): Promise<BundleRecord> {
  const record = JSON.parse(await (await fileOf(entry)).text());
  if (typeof record !== 'object' || record === null) throw new Error('It holds no record');
  return record;
}

/** The bundle files that the device brings. Rejects when there is no such folder. */
export async function findBundleFiles(): Promise<BundleFile[]> {
  const folder = await bundleFolder();
  const entries = await new Promise<FileSystemEntry[]>((resolve, reject) =>
    folder.createReader().readEntries(resolve, reject),
  );
  return entries
    .filter(({ isFile, name }) => isFile && name.endsWith('json'))
    .map((entry) => ({
      name: entry.fullPath.slice(Math.max(0, entry.fullPath.indexOf('nls'))),
      read: () => withinTime(LONGEST_READ, readBundle(entry as FileSystemFileEntry)),
    }));
}

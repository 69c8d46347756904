import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { dataAccess, LastDiary, User } from '@/core/storage';

const notices: Array<{ header: string; body: string }> = [];
const hide = vi.fn();
vi.mock('@/core/messages', () => ({
  Spinner: { hide: () => hide() },
  NotifyView: class {
    async show(notice: { header: string; body: string }) {
      notices.push(notice);
    }
  },
}));

/**
 * Imported only here, once notices and hide have their values, which the mocked classes use when
 * they are called.
 */
const { DataExtractor } = await import('./DataExtractor');

/** The folder of a device, as its file plug-in offers it. */
function plugIn(writeError?: { code: number }) {
  const files: Record<string, Blob> = {};
  const folder = {
    getDirectory: (_name: string, _options: object, success: (entry: object) => void) => success(folder),
    getFile: (name: string, _options: object, success: (entry: object) => void) =>
      success({
        // The writer calls back synchronously, so onwriteend must be set before write is called. A
        // failure is told by the error field, which is null until then.
        createWriter: (made: (writer: any) => void) =>
          made({
            error: null,
            write(content: Blob) {
              if (writeError) this.error = writeError;
              else files[name] = content;
              this.onwriteend();
            },
          }),
      }),
  };
  vi.stubGlobal('cordova', { file: { externalApplicationStorageDirectory: 'file:///app' } });
  vi.stubGlobal('resolveLocalFileSystemURL', (_url: string, success: (entry: object) => void) =>
    success(folder),
  );
  return files;
}

const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
vi.spyOn(console, 'info').mockImplementation(() => {});

beforeEach(async () => {
  notices.length = 0;
  await dataAccess.wipe();
  await dataAccess.open();
  // Only Date is faked, so that the timers which asynchronous work may rely on keep running.
  // Months count from zero: 2 is March.
  vi.useFakeTimers({ now: Date.UTC(2024, 2, 5, 9, 7, 3), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('writes all records into one file, without the means to sign in', async () => {
  const files = plugIn();
  await new User({ username: 'Ada', password: 'd1gest', salt: 's4lt', secretAnswer: 'r3x' }).save();
  await new LastDiary({ questionnaire_id: 'PRTDIARY' }).save();
  await DataExtractor.writeToFile();

  const [[name, content]] = Object.entries(files);
  expect(name).toBe('DrelmDBFile_Tue_05_Mar_2024_09_07_03_GMT');
  const text = await new Promise<string>((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.readAsText(content);
  });
  // The text is JSON within JSON: the outer parse gives one text per collection, which needs a
  // parse of its own.
  const dump = JSON.parse(text);
  expect(JSON.parse(dump.User)).toEqual([
    { id: 1, username: 'Ada', password: null, salt: null, secretAnswer: null },
  ]);
  expect(JSON.parse(dump.LastDiary)).toEqual([{ id: 1, questionnaire_id: 'PRTDIARY' }]);
  expect(JSON.parse(dump.LogDB)).toHaveProperty('Log');
  // Searches the whole text, so a secret in the log would be found too.
  expect(text).not.toMatch(/d1gest|s4lt|r3x/);
  expect(notices[0].header).toBe('Success');
  expect(notices[0].body).toContain('file:///app/corvaneSupportDir');
});

it('tells when the file could not be written', async () => {
  plugIn({ code: 10 });
  await DataExtractor.writeToFile();
  // The notice stays general, and the cause goes to the console.
  expect(notices).toEqual([{ header: 'Failed', body: 'Write of file failed.', ok: 'OK' }]);
  expect(errors.mock.calls.flat().join()).toContain('Storage quota exceeded');
  expect(hide).toHaveBeenCalled();
});

it('fails with a notice where there is no folder to write to', async () => {
  // Without plugIn there is neither a cordova object nor a way to resolve a folder. The empty body
  // stands for a failure without a message.
  await DataExtractor.writeToFile();
  expect(notices).toEqual([{ header: 'Failed', body: '', ok: 'OK' }]);
});

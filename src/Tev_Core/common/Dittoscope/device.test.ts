/*
 * Checks the storage, sharing and deletion of script files, and the numbering of screenshots,
 * against an in-memory fake of the Cordova plug-ins. The fake folder is the set `files`: its
 * writer adds a name, `remove` takes one away, and `writeFails` sends the writer down its error
 * path. Both variables are set afresh before each test, so a test starts with an empty folder and
 * a working disk.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { DittoscopeScreenshotTool } from './playback/screenshots';
import { DittoscopeScriptsManager } from './storage/DittoscopeScriptsManager';
import { prepareTool } from './testing';

const script = [{ autoVersion: 27 }, { event: 'click' }] as any;
const file = { name: 'lab 1', script, steps: '' };
const share = vi.fn();
let files: Set<string>;
let writeFails: boolean;

/** The device's plug-ins, with a folder of files. */
beforeEach(async () => {
  await prepareTool();
  QV.Wrapper.isWrapped = true;
  files = new Set();
  writeFails = false;
  const entry = (name: string) => ({
    createWriter: (done: (writer: any) => void) =>
      done({
        write(this: any) {
          // A failing write calls both handlers, `onerror` first and `onwriteend` after it. The
          // code under test has to settle on the error before the end of the write is reported.
          if (writeFails) this.onerror('disk');
          else files.add(name);
          this.onwriteend();
        },
      }),
    remove(done: () => void) {
      files.delete(name);
      done();
    },
  });
  const folder = {
    // With `create` the name always yields an entry, and without it an unknown name goes to
    // `fail`. That is how the second deletion below finds nothing.
    getFile: (name: string, { create }: any, done: any, fail: any) =>
      create || files.has(name) ? done(entry(name)) : fail({ code: 1 }),
  };
  vi.stubGlobal('cordova', { file: { externalDataDirectory: 'file:///data/' } });
  vi.stubGlobal('resolveLocalFileSystemURL', (_url: string, done: any) => done(folder));
  vi.stubGlobal('plugins', { socialsharing: { share } });
});
afterEach(() => {
  QV.Wrapper.isWrapped = false;
  vi.unstubAllGlobals();
});

it('writes, shares and deletes the file of a script', async () => {
  await DittoscopeScriptsManager.writeToFileIfWrapped('lab 1', file);
  expect([...files]).toEqual(['SCRIPT-lab-1.json']);
  await DittoscopeScriptsManager.tryShare('lab 1', vi.fn(), vi.fn());
  const [message, subject, attached] = share.mock.lastCall!;
  expect(message).toContain('Script File is attached');
  expect([subject, attached]).toEqual(['SCRIPT-lab-1.json', ['file:///data/SCRIPT-lab-1.json']]);
  // The two removals run one after the other: the first finds the file and answers true, the
  // second finds none and answers false.
  const remove = () =>
    new Promise((resolve) => {
      void new DittoscopeScriptsManager().deleteScriptFileFromAppStorage('lab 1', resolve);
    });
  expect([await remove(), await remove()]).toEqual([true, false]);
});

it('says when a file could not be written', async () => {
  writeFails = true;
  await expect(DittoscopeScriptsManager.writeToFileIfWrapped('lab 1', file)).rejects.toBe('disk');
});

it('numbers the pictures that were saved', async () => {
  const take = vi.spyOn(QV.Wrapper.Utils, 'takeScreenshot');
  const tool = new DittoscopeScreenshotTool();
  const picture = { diaryId: 'D', screenId: 'S', name: '', lang: 'en-US' };
  // Three pictures are taken but the index ends at 2. The second is not counted, so its number 002
  // is used again by the third.
  for (const answer of ['saved', '', 'saved']) {
    take.mockImplementationOnce((callback: any) => callback(answer));
    await tool.takeDittoscopeScreenshot(picture);
  }
  expect(tool.index).toBe(2);
  expect(take.mock.calls.map(([, name]) => name)).toEqual([
    'en-US_001_D_S_RC',
    'en-US_002_D_S_RC',
    'en-US_002_D_S_RC',
  ]);
});

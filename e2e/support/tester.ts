import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';

const BAR = '#auto-controls-view';

/** What a script file holds. */
export interface ScriptFile {
  name: string;
  script: any[];
  steps: string;
}

/** Brings up the control bar the way an outside test program does, which is not asked for a code. */
export async function showBar(page: Page): Promise<void> {
  await page.waitForSelector('#DITTOSCOPE_SHOW_CONTROLS', { state: 'attached' });
  await page.locator('#DITTOSCOPE_SHOW_CONTROLS').dispatchEvent('click');
  await page.waitForSelector(BAR);
}

export const press = (page: Page, button: string): Promise<void> => page.click(`${BAR} #${button}`);

/** Records what is done, from the sign-in screen on, and saves it as a script. */
export async function record(page: Page, name: string, work: () => Promise<unknown>): Promise<void> {
  await press(page, 'record');
  await work();
  await press(page, 'stop');
  await page.click('#modal #ok');
  await page.fill('#auto-save-script-view input', name);
  await page.click('#auto-save-script-view #save');
  await page.waitForSelector('#auto-save-script-view', { state: 'detached' });
}

/** Downloads a script or a state and gives its file's name and text. */
export async function exportFile(page: Page, kind: 'script' | 'state', name: string) {
  await press(page, 'save-to-file');
  await page.click(`#auto-export-action-view #${kind}`);
  const dialog = `#auto-export-${kind}-download-view`;
  await page.selectOption(`${dialog} select`, name);
  const [download] = await Promise.all([page.waitForEvent('download'), page.click(`${dialog} #submit`)]);
  const text = await readFile(await download.path(), 'utf8');
  await page.click(`${dialog} #cancel`);
  return { fileName: download.suggestedFilename(), text };
}

/** Chooses files in the import dialog, which closes when all of them could be taken. */
export async function importFiles(page: Page, kind: 'script' | 'state', ...texts: string[]): Promise<void> {
  await press(page, 'import');
  await page.click(`#auto-import-action-view #${kind}`);
  const files = texts.map((text, index) => ({
    name: `${index}.json`,
    mimeType: 'text/plain',
    buffer: Buffer.from(text),
  }));
  await page.setInputFiles(`#auto-import-${kind}-view #file`, files);
  await page.click(`#auto-import-${kind}-view #load`);
}

/** Starts a script from the play dialog. */
export async function play(page: Page, name: string, language?: string): Promise<void> {
  await press(page, 'play-pause');
  await page.selectOption('#scripts', name);
  if (language) await page.selectOption('#languages', language);
  await page.click('#auto-play-script-view #play');
}

export const playedToTheEnd = (page: Page) =>
  page.waitForSelector('.notyf__message:text-is("Playback complete")', { timeout: 100_000 });

/*
 * Drives the recording tool that testers use: recording and replaying scripts, saving and loading
 * states, importing broken files, and its absence from some environments. Most of the checks
 * compare two devices, each set up from scratch, where one produces a script or state and the
 * other takes it in. What counts in the end is what a participant or the back end would see: the
 * diaries offered and the forms received.
 */
import type { Page } from 'playwright-core';
import { afterEach, expect, it } from 'vitest';
import { firstTry } from '../server/Study';
import { type Device, openDevice } from './support/device';
import {
  type Answers,
  calmDay,
  completeDiary,
  firstSignIn,
  OWN_PASSWORD,
  offered,
  openDiary,
  setUp,
  signIn,
  training,
} from './support/patient';
import { exportFile, importFiles, play, playedToTheEnd, press, record, showBar } from './support/tester';

const devices: Device[] = [];
// Taking the devices out of the list while closing them leaves it empty for the next test.
afterEach(() => Promise.all(devices.splice(0).map((device) => device.close())));

async function newDevice(environment?: string): Promise<Device> {
  const device = await openDevice();
  // Listed before the set-up, so that the device is closed even when the set-up fails.
  devices.push(device);
  await setUp(device.page, undefined, environment);
  return device;
}

async function newTestDevice(): Promise<Device> {
  const device = await newDevice();
  await showBar(device.page);
  return device;
}

/** Moves the app's clock two days ahead, as testers do. */
async function travel(page: Page): Promise<void> {
  await page.click('#setTimeTravel');
  // Counts from the selected day: of the days after it, nth=1 is the second, so the 5th becomes
  // the 7th.
  await page.click('.flatpickr-day.selected ~ .flatpickr-day >> nth=1');
  await page.click('.time-travel-picker [value=set]');
  // The date and the time are confirmed one after the other; the picker without a calendar is the
  // one for the time.
  await page.click('.time-travel-picker:has(.noCalendar) [value=set]');
  // The recorder writes it down a second later.
  await page.waitForTimeout(1100);
}

/** Each country takes temperatures in its own unit. */
const withoutTemperature: Answers = {
  ...calmDay,
  // Ticks the box on the temperature screen instead of entering a number, so that the same
  // recording fits a locale with the other unit.
  PRTDIARY150: (page) => page.check('section.screen input[type=checkbox]'),
};

async function completeTraining(page: Page): Promise<void> {
  await firstSignIn(page);
  await openDiary(page, 'HHTrainingModule');
  await completeDiary(page, training);
  await page.waitForSelector('#questionnairesList #PRTDIARY');
}

/** What the back end has of both forms, apart from what differs from device to device. */
async function forms({ service }: Device) {
  // Waits for training and diary, since a form can arrive some time after its last screen.
  await expect.poll(async () => (await service.received()).forms.length).toBe(2);
  return (await service.received()).forms.map((form: any) => ({
    diary: form.SU,
    answers: form.answers.map(({ OQ_Alias, response }: any) => `${OQ_Alias}=${response}`),
  }));
}

const languagePair = (page: Page) => page.evaluate(() => (globalThis as any).QV.Preferred.locale);

it('plays on another device, in another language, what was recorded over two days', async () => {
  // Quotes and angle brackets show that the name survives the list of scripts, the export and the
  // import.
  const name = 'Day "1" <b>';
  const recorded = await newTestDevice();
  const log: string[] = [];
  recorded.page.on('console', (message) => log.push(message.text()));
  await record(recorded.page, name, async () => {
    await completeTraining(recorded.page);
    await travel(recorded.page);
    await openDiary(recorded.page, 'PRTDIARY');
    await completeDiary(recorded.page, withoutTemperature);
  });
  expect(log.join('\n')).toContain("On screen PRTDIARY010, select '");
  // Steps are logged in plain words while recording, so neither the first password nor the
  // participant's own may turn up there.
  for (const password of [firstTry.participantPassword, OWN_PASSWORD]) {
    expect(log.join('\n')).not.toContain(password);
  }
  const { fileName, text } = await exportFile(recorded.page, 'script', name);
  expect(fileName).toMatch(/^SCRIPT-Day-.*\.json$/);

  const played = await newTestDevice();
  // The loader borrows the first entry of the exported script, because a script without such data
  // is refused. Its single step then loads the recorded script by name.
  const [metaData] = JSON.parse(text).script;
  const load = { wait: 0, event: 'loadScript', selector: 'div#login-view', data: name };
  const loader = JSON.stringify({ name: 'Loader', script: [metaData, load], steps: '' });
  await importFiles(played.page, 'script', text, loader);
  await play(played.page, 'Loader', 'en-CA');
  // The day counter shows that the replay has reached the journey in time. Training has to be
  // replayed first, hence the long limit.
  await played.page.waitForSelector('#day-text:text-is("DAY 0+2")', { timeout: 60_000 });
  expect(await languagePair(played.page)).toBe('CA');
  await playedToTheEnd(played.page);
  // The language chosen for the replay ends with it: CA while it plays, US afterwards.
  expect(await languagePair(played.page)).toBe('US');
  expect(await forms(played)).toEqual(await forms(recorded));
}, 120_000);

/**
 * Loads a saved state through the tool's menu, then signs in again, since the app restarts at the
 * sign-in screen.
 */
async function loadState(page: Page, name: string): Promise<void> {
  await press(page, 'state-action');
  await page.click('#auto-state-action-view #load');
  await page.selectOption('#auto-load-state-view select', name);
  await page.click('#auto-load-state-view #load');
  // Waiting begins before the click, or a quick reload could be over before anyone listens for it.
  await Promise.all([page.waitForEvent('load'), page.click('#modal #ok')]);
  await page.waitForSelector('#login-view #password');
  await signIn(page, OWN_PASSWORD);
  await page.waitForSelector('#questionnairesList > *');
}

it('starts again on a saved state, in this browser and in another one', async () => {
  const { page } = await newTestDevice();
  await completeTraining(page);
  await press(page, 'state-action');
  await page.click('#auto-state-action-view #save');
  // Saved with spaces around it and loaded as "trained", so the name has to be trimmed.
  await page.fill('#auto-save-state-view input', ' trained ');
  await page.click('#auto-save-state-view #save');
  await page.waitForSelector('#auto-save-state-view', { state: 'detached' });
  // Completing the diary moves the device past the saved state. If the diary is offered again
  // afterwards, it is the loaded state that brought it back.
  await openDiary(page, 'PRTDIARY');
  await completeDiary(page, calmDay);
  await page.waitForSelector('#no-diaries:not([hidden])');

  await loadState(page, 'trained');
  expect(await offered(page)).toEqual(['PRTDIARY']);

  const { text } = await exportFile(page, 'state', 'trained');
  const other = await newTestDevice();
  await importFiles(other.page, 'state', text);
  await loadState(other.page, 'trained');
  expect(await offered(other.page)).toEqual(['PRTDIARY']);
});

it('tells what is wrong with a file, and runs nothing of it', async () => {
  const { page } = await newTestDevice();
  const alerts: string[] = [];
  // A dialog blocks the page until it is answered, so each one is noted and accepted at once.
  page.on('dialog', (dialog) => {
    alerts.push(dialog.message());
    void dialog.accept();
  });
  // If the name were put into the page as markup, the broken image would raise an alert of its
  // own.
  const name = '<img src=x onerror="alert(1)">';
  const script = [{ autoVersion: 8 }, { event: 'click', selector: name }];
  // The first file is cut off in the middle of its JSON. The second can be read, but its first
  // entry lacks data that playing needs.
  await importFiles(page, 'script', '{"name"', JSON.stringify({ name, script, steps: '' }));
  await expect.poll(() => alerts.at(-1)).toBe('An error occurrred during import');
  await page.click('#auto-import-script-view #cancel');

  await press(page, 'play-pause');
  await page.selectOption('#scripts', name);
  await page.click('#auto-play-script-view #delete');
  expect(await page.textContent('#modal-body')).toContain(name);
  await page.click('#modal #cancel');
  await page.click('#auto-play-script-view #play');
  await expect.poll(() => alerts.at(-1)).toBe('Error: Script is missing a key: nativeDate');
  // An alert from the name itself would make this four.
  expect(alerts).toHaveLength(3);
  // Recording still starts after a script was refused.
  await press(page, 'record');
  await page.waitForSelector('#info-text:text-is("Recording...")');
});

it.each(['individual', 'ust', 'production'])('stays away from the environment "%s"', async (environment) => {
  const { page } = await newDevice(environment);
  await firstSignIn(page);
  // The toolbox is opened and filled first, because counting elements doesn't wait for them to
  // appear.
  await page.click('#application-toolbox');
  await page.waitForSelector('#toolbox-list .toolbox-item');
  const traces = '[id^=DITTOSCOPE], #tev-automation-elements, #toggleAutomationControls';
  expect(await page.locator(traces).count()).toBe(0);
  expect(await page.evaluate(() => Object.keys((globalThis as any).Tev.Automation))).toEqual([
    'cachedAllowTevAutomation',
  ]);
});

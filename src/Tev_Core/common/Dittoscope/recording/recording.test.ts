/*
 * Drives a recording from the page and checks both of its results: the commands for playback and
 * the sentences for people. `record` puts a small screen on the page and starts recording on it,
 * `type` and `click` act as the tester, and `commands` reads back what was recorded. One tool
 * serves all the tests, so whatever a test leaves running or unsaved is stopped and cleared before
 * the next. The later tests go on to stopping, saving by dialog or by DOM fields, and the
 * condition for starting.
 */
import $ from 'jquery';
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { View } from '@/core/views/View';
import { PICKER_INPUT } from '@/core/widgets/DateTimePicker';
import type { AutomationController } from '../AutomationController';
import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { answer, startTool } from '../testing';

let tool: AutomationController;
/**
 * Set by `record`, so it is still undefined when the first cleanup runs.
 */
let view: View;

beforeAll(async () => {
  tool = await startTool();
});

/** A screen with the given content and events, on which a recording has just begun. */
function record(markup: string, events: string[]): void {
  class Screen extends View {
    handle(): void {}
  }
  // Put on the prototype and not in class fields: fields of a subclass are assigned only after the
  // base constructor has run, whereas prototype values are visible to it. The list ['input input']
  // becomes { 'input input': 'handle' }.
  Object.assign(Screen.prototype, {
    id: 'screen',
    events: Object.fromEntries(events.map((event) => [event, 'handle'])),
  });
  view = new Screen();
  view.el.innerHTML = markup;
  $('#application').append(view.el);
  // `startRecording` takes the name of the starting view from the router, so the router must
  // answer with this screen before the recording begins.
  vi.spyOn(QV.router, 'view').mockReturnValue(view as any);
  tool.startRecording();
  // So that no scroll command comes first.
  Object.assign(tool, { lastScrollX: 0, lastScrollY: 0 });
}

/**
 * Setting `value` from code fires no event, so one is dispatched by hand. It bubbles so that
 * handlers further up the page receive it too.
 */
function type(id: string, text: string, event = 'input'): void {
  const field = document.getElementById(id) as HTMLInputElement;
  field.value = text;
  field.dispatchEvent(new Event(event, { bubbles: true }));
}
const click = (id: string) => document.getElementById(id)!.click();

/**
 * The first entry is dropped, since it is there before the tester does anything. Waits are left
 * out because they vary from run to run. Without a script on the stack the result is an empty
 * list.
 */
const commands = () =>
  (tool._scriptStack[0]?.script ?? []).slice(1).map((command: any) => {
    const { event, selector, data } = command;
    return [event, selector, data];
  });

beforeEach(() => {
  // `stopRecording` throws when nothing is being recorded, hence the check. Passing true keeps the
  // save dialog from opening; what was recorded then stays on the stack until `clearRecording`
  // drops it.
  if (tool.recordingScript) tool.stopRecording(true);
  tool.clearRecording();
  view?.remove();
  Object.assign(QV.StudyDesign.dittoscopeConfig, { forceRecStartView: false });
});

// Two inputs give two commands but one sentence, because the text is told only when the click ends
// it. The colon in the id has to be escaped in the recorded selector.
it('records every change of a text, and tells it once it is finished', () => {
  record('<input id="a:b"><button id="go">Go on</button>', ['input input', 'click button']);
  for (const text of ['a', 'ab']) type('a:b', text);
  click('go');
  expect(commands()).toEqual([
    ['input', 'div#screen #a\\:b', 'a'],
    ['input', 'div#screen #a\\:b', 'ab'],
    ['click', 'div#screen #go', null],
  ]);
  expect(tool.hrOutput).toEqual(["Enter 'ab'", "Select 'Go on'"]);
});

it('plays back a secret, but tells it to nobody', () => {
  const log = vi.spyOn(console, 'info');
  record('<input id="p" type="password"><input id="s" data-secret><button id="go">Go</button>', [
    'input input',
    'keypress input',
    'click button',
  ]);
  // Both fields go through an input and a key press, since either way the secret could reach the
  // sentences or the log.
  for (const id of ['p', 's']) {
    type(id, '12 May 2026');
    $(`#${id}`).trigger($.Event('keypress', { key: 'x' }) as any);
    click('go');
  }
  expect(commands()[0]).toEqual(['input', 'div#screen #p', '12 May 2026']);
  // Each field yields an enter sentence and then one for the click, so positions 0 and 2 of the
  // four hold the sentences to compare.
  expect(tool.hrOutput!.filter((_sentence, index) => index % 2 === 0)).toEqual(
    Array(2).fill("Enter '[ADD VALUE HERE]'"),
  );
  expect(log.mock.calls.join()).not.toContain('May');
});

it('records a choice by its text, and dates by their distance', () => {
  const today = new Date();
  // The constructor carries an overflowing day into the next month, so this also holds on the last
  // day of a month.
  const tomorrow = new Date(today.getFullYear(), today.getMonth(), today.getDate() + 1);
  // This locale writes year-month-day, the form a date input accepts, and does so in local time.
  // `toISOString` would give the UTC day, which can differ.
  const iso = tomorrow.toLocaleDateString('en-CA');
  record(
    `<section class="screen S1"><input type="radio" id="r_0"><div class="btn-r_0"> Yes </div>
      <input type="date" data-role="date-picker" class="date-input" id="d">
      <input type="time" data-role="date-picker" class="time-input" id="t">
      <select id="l"><option value="1">One</option></select></section>`,
    ['change input[type=radio]', `change ${PICKER_INPUT}`, 'change select'],
  );
  click('r_0');
  type('d', iso, 'change');
  type('t', '08:15', 'change');
  type('l', '1', 'change');
  expect(commands()).toEqual([
    ['click', 'div.btn-r_0', null],
    ['change.date-input', 'div#screen #d', iso],
    ['change.time-input', 'div#screen #t', '08:15'],
    ['change', 'div#screen #l', '1'],
  ]);
  // The screen name is the second class of the section, and the label ' Yes ' is trimmed. The date
  // lies one day after the start of the recording, which gives 'plus 1 day' in the singular.
  expect(tool.hrOutput).toEqual([
    "On screen S1, select 'Yes'",
    'On screen S1, enter the date as Activation plus 1 day',
    "On screen S1, enter the time as '08:15'",
    "On screen S1, select 'One'",
  ]);
});

// Only text that reads as a date gets the `.date-input` event. A decimal number, or a sentence
// that merely ends in a year, stays plain input.
it.each([
  ['05 May 2125', 'input.date-input'],
  ['70,5', 'input'],
  ['pain since 2125', 'input'],
])('takes the text "%s" for %s', (text, event) => {
  record('<input id="f">', ['input input']);
  type('f', text);
  expect(commands()).toEqual([[event, 'div#screen #f', text]]);
});

it('names row and column of a matrix', () => {
  record(
    `<div class="row header"></div><section class="screen S1"><div class="row">
      <div class="col-1"></div><div class="col-1"><input id="cell"></div></div></section>`,
    ['input input'],
  );
  // Makes the screen an instance of BaseQuestionnaireView without running that class's
  // constructor.
  Object.setPrototypeOf(view, BaseQuestionnaireView.prototype);
  type('cell', 'x');
  // The text is still pending here, and stopping is what turns it into a sentence. The header is
  // position 0 among the rows, so the cell's row counts as 1, and its column is the second of two.
  tool.stopRecording(true);
  expect(tool.hrOutput).toEqual(["On screen S1, row 1 column 2, enter 'x'"]);
});

it('records a time travel once the clock has moved, and neither after the stop', () => {
  // Must come before `record`, so that timers set during the recording are fake ones as well.
  vi.useFakeTimers();
  record('<button id="go">Go</button>', ['click button']);
  localStorage.setItem('Pellomar_Time_Traveled', 5 as any);
  localStorage.setItem('other', '5');
  vi.advanceTimersByTime(1000);
  expect(commands()).toEqual([
    ['TimeTravel', null, { dateString: expect.any(String), pellomarTimeTraveled: 5 }],
  ]);
  expect(tool.hrOutput![0]).toMatch(/^Time Travel to Activation plus 0 days at .*\.$/);
  // Written while the recording still runs, but its delay ends only after the stop, so the count
  // must remain at one.
  localStorage.setItem('Pellomar_Time_Traveled', 6 as any);
  tool.stopRecording(true);
  vi.advanceTimersByTime(1000);
  expect(commands()).toHaveLength(1);
  // `generateMetaData` subtracts this item from the start time, so a leftover would shift
  // `nativeDate` in later recordings.
  localStorage.removeItem('Pellomar_Time_Traveled');
  vi.useRealTimers();
});

it('takes a picture in three steps, but not twice in a row', async () => {
  record('', []);
  tool.lastTime = Date.now();
  await tool.captureScreenshotButtonClick();
  await tool.captureScreenshotButtonClick();
  const waits = tool._scriptStack[0].script.slice(1).map(({ wait }: any) => wait);
  // The second press adds nothing, so there are three waits. The later steps are set 250 and 1000
  // ms after the press, which makes their waits 250 and 1000 - 250 = 750. A precision of -2
  // tolerates differences below 50.
  expect(waits).toEqual([expect.any(Number), expect.closeTo(250, -2), expect.closeTo(750, -2)]);
  expect(tool.recordingGetWait()).toBe(10);
});

it('keeps the recording until it is saved under a new name', async () => {
  new DittoscopeScriptsManager().setScript('taken', [{}, {}] as any);
  record('<button id="go">Go</button>', ['click button']);
  click('go');
  // Not awaited yet, because it can't finish before the question is answered on the next line.
  const stopped = tool.stopRecordingButtonClick();
  expect(await answer('ok')).toBe('Stop Recording?');
  await stopped;
  // A missing or hidden dialog rejects, which makes `waitFor` try again until the dialog shows.
  const dialog = await vi.waitFor(
    () => document.querySelector('#auto-save-script-view:not([hidden])') ?? Promise.reject(),
  );
  const input = dialog.querySelector('input')!;
  const save = () => dialog.querySelector<HTMLElement>('#save')!.click();
  // The blanks are trimmed before the name is compared, so this collides with the stored 'taken'.
  input.value = ' taken ';
  save();
  expect(await answer('ok')).toContain('already exists');
  // Stands for a full storage. The failed save must leave both recording and dialog in place, as
  // the same dialog saves successfully once the mock is gone.
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  input.value = 'new';
  save();
  expect(window.alert).toHaveBeenLastCalledWith('The script could not be saved: Error: full');
  full.mockRestore();
  save();
  await vi.waitFor(() => expect(dialog.isConnected).toBe(false));
  // The click that closed the question is no part of the script.
  expect(new DittoscopeScriptsManager().getScript('new')).toHaveLength(2);
  expect(tool._scriptStack).toEqual([]);
});

it('can be driven from outside, without a dialog', () => {
  record('<button id="go">Go</button>', ['click button']);
  const save = () => type('DITTOSCOPE_SAVE_RECORDING', 'Smoke 1', 'change');
  click('go');
  // Saving while the recording still runs must store nothing. Only the same request after the stop
  // does, and its two entries show that the click on the stop control wasn't recorded.
  save();
  expect(new DittoscopeScriptsManager().checkScriptExists('Smoke 1')).toBeUndefined();
  click('DITTOSCOPE_STOP_RECORDING');
  save();
  expect(new DittoscopeScriptsManager().getScript('Smoke 1')).toHaveLength(2);
  expect(document.querySelector('.auto-dialog')).toBeNull();
});

it('starts on the sign-in screen only, where the study wants it', async () => {
  QV.StudyDesign.dittoscopeConfig.forceRecStartView = true;
  // With no element of that id the tool no longer counts as being on the sign-in screen, and the
  // start is refused before any state changes.
  document.querySelector('#login-view')!.id = 'elsewhere';
  tool.startRecording();
  expect(await answer('ok')).toContain('must start from the Login View');
  expect(tool.recordingScript).toBe(false);
});

/*
 * Plays short scripts through a real controller on a small page and checks what reaches the page.
 * `play` stores the commands as script "s" and starts it, and the faked clock then lets a test
 * decide how far the playback gets. Clicks are noted in `done`, and the language of each drawing
 * in `drawnIn`. One controller serves all tests, so a playback still running is stopped after
 * each. Tests that answer dialogs switch back to real timers first.
 */
import $ from 'jquery';
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { CurrentContext } from '@/core/session';
import { strings } from '@/core/text';
import { TimeTravel } from '@/TimeTravel';
import type { AutomationController } from '../AutomationController';
import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { StateManager } from '../storage/StateManager';
import { answer, command, metaData, script, startTool } from '../testing';
import type { ScriptMetaData } from '../types';

let tool: AutomationController;
let done: string[];
let drawnIn: string[];

/**
 * The class name is part of the fixture, since the tool's texts read the name of the view's
 * constructor.
 */
class LoginView {
  el = document.body;
  user = { get: () => 'subject' };
  render = async () => {
    drawnIn.push(CurrentContext().langLoc);
  };
  /**
   * Role "site" leads to id 2, the second option of the list on the page. Any other role finds
   * nobody, which is the failing case below.
   */
  users = { findWhere: ({ role }: any) => (role === 'site' ? { id: 2 } : undefined) };
}

beforeAll(async () => {
  tool = await startTool();
});
beforeEach(() => {
  // Just these three are faked. Promises run as usual, so a test can await while the clock stands
  // still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  done = [];
  drawnIn = [];
  vi.spyOn(QV.router, 'view').mockReturnValue(new LoginView() as any);
  document.querySelector('#application')!.innerHTML =
    `<div id="login-view"><select id="user"><option value="1"><option value="2"></select></div>
    <button id="a" class="btn"></button><button id="b" class="btn"></button><input id="text">
    <input id="date" type="date"><input id="time" type="time">`;
  for (const id of ['a', 'b']) document.getElementById(id)!.addEventListener('click', () => done.push(id));
  // The playback takes its start from here, and dates in scripts are shifted against it. Tests
  // about dates put their own value in before they start.
  localStorage.setItem('playback_start_date', new Date().toISOString());
});
afterEach(() => {
  // Stopped while the clock is still faked, so that timers set on it are cleared on the same
  // clock.
  if (tool.playingScript) tool.stopPlayback();
  vi.useRealTimers();
});

async function play(...commands: Array<ReturnType<typeof command>>): Promise<void> {
  new DittoscopeScriptsManager().setScript('s', script(tool, ...commands));
  await tool.startPlayback('s');
}
const status = () => document.querySelector('#info-text')!.textContent;
const click = (id: string, wait = 0) => command('click', `#${id}`, null, wait);

it('keeps the pace between its bounds, and ends with the last command', async () => {
  // The first command runs at once, whatever its wait. The 45,000 ms of the second are cut to
  // 1000, and the 0 of the third is raised to 10, so the clicks fall at 0, 1000 and 1010 ms.
  await play(click('a', 5000), click('b', 45_000), click('a', 0));
  expect(done).toEqual(['a']);
  vi.advanceTimersByTime(999);
  expect(done).toEqual(['a']);
  vi.advanceTimersByTime(1);
  vi.advanceTimersByTime(9);
  expect(done).toEqual(['a', 'b']);
  vi.advanceTimersByTime(1);
  expect(done).toEqual(['a', 'b', 'a']);
  expect(tool.playingScript).toBe(false);
});

it('waits for the app, for the element and for its button', async () => {
  const button = document.querySelector<HTMLButtonElement>('#a')!;
  button.disabled = true;
  await play(click('a'), click('missing'), click('b'));
  expect(status()).toBe('Waiting for enable button #a...');
  // On the next try the spinner is reported although the button is still disabled, so the app as a
  // whole is checked before the element.
  void QV.spinner.show();
  vi.advanceTimersByTime(1000);
  expect(status()).toBe('Waiting for spinner...');
  void QV.spinner.hide();
  button.disabled = false;
  // The try after 1000 ms clicks the button, and 10 ms later the playback stands at the missing
  // element.
  vi.advanceTimersByTime(1010);
  expect([done, status()]).toEqual([['a'], "Waiting for '#missing' ..."]);
  expect(document.querySelector<HTMLElement>('#skip-step')!.hidden).toBe(false);
  tool.skipStepButtonClick();
  vi.advanceTimersByTime(1000);
  expect(done).toEqual(['a', 'b']);
});

it('does one step at a time while it is paused', async () => {
  await play(click('a'), click('b'), click('a'));
  tool.togglePausePlayback();
  vi.advanceTimersByTime(5000);
  // A single step does "b" and the playback pauses again: another five seconds bring no third
  // click.
  tool.stepForwardButtonClick();
  vi.advanceTimersByTime(5000);
  expect(done).toEqual(['a', 'b']);
  tool.togglePausePlayback();
  vi.advanceTimersByTime(1000);
  expect(done).toEqual(['a', 'b', 'a']);
  expect(() => tool.stepForwardButtonClick()).toThrow('Expected playingScriptPaused');
});

it('plays loaded scripts in their place, again and again', async () => {
  const load = command('loadScript', '#a', 'inner');
  new DittoscopeScriptsManager().setScript('inner', script(tool, click('b')));
  // Loading the same script twice in a row shows that it starts from its beginning each time and
  // then returns to the outer script.
  await play(click('a'), load, load, click('a'));
  vi.advanceTimersByTime(100);
  expect(done).toEqual(['a', 'b', 'b', 'a']);
});

it('never builds elements from a selector', async () => {
  const markup = '<img src=x onerror="document.title=1">';
  const picture = Object.assign(document.createElement('object'), { className: 'imageSvg' });
  // The picture gets a document of its own, so that `imageTap` has one to search.
  Object.defineProperty(picture, 'contentDocument', { value: document.implementation.createHTMLDocument() });
  document.querySelector('#application')!.append(picture);
  const build = vi.spyOn($, 'parseHTML');
  // Markup comes as a string, as a list and as an object that looks like a list, since jQuery
  // treats these differently when it is handed one.
  for (const selector of [markup, [markup], { length: 1, 0: markup }] as any[]) {
    for (const event of ['click', 'Tev_ImageWidget']) {
      await play({ ...click('a'), event, selector }, click('b'));
      vi.advanceTimersByTime(3000);
      // The bad selector matches nothing, so the playback keeps waiting at the first step and "b"
      // is not clicked.
      expect([build.mock.calls, tool.playingScript, done]).toEqual([[], true, []]);
      tool.stopPlayback();
    }
  }
  build.mockRestore();
});

it('asks before it stops', async () => {
  await play(click('missing'));
  const stopping = tool.stopPlaybackButtonClick();
  vi.useRealTimers();
  expect(await answer('ok')).toBe('Stop Playback?');
  await stopping;
  expect(tool.playingScript).toBe(false);
});

describe('dates and times', () => {
  const german = 'Jan Feb Mär Apr Mai Jun Jul Aug Sep Okt Nov Dez'.split(' ');

  // Month names are read in German and English alike. In the row with an offset the day as written
  // counts: 08:30 at +13:00 is still 4 May in UTC, yet it is taken as 5 May.
  it.each([
    ['change.date-input', '05-Mai-2026', '#date', '2026-05-08'],
    ['change.date-input', '05-May-2026', '#date', '2026-05-08'],
    ['change.date-input', '2026-05-05', '#date', '2026-05-08'],
    ['change.date-input', '2026-05-05T08:30:00.000+13:00', '#date', '2026-05-08'],
    ['change.date-input', '2026-05-05', '#text', '08-May-2026'],
    ['input.date-input', 'soon', '#text', 'soon'],
    ['change.time-input', '09:05', '#time', '09:05'],
    ['change.time-input', '12:30 PM', '#time', '12:30'],
    ['change.time-input', '12:15 AM', '#time', '00:15'],
    ['input.time-input', '7:45 pm', '#text', '19:45'],
  ])('plays %s "%s" in %s as "%s"', async (event, data, selector, entered) => {
    const dates = { monthsOfYearShort: german };
    strings.addLanguageResources({ namespace: 'CORE', language: 'de', locale: 'DE', dates });
    const recorded = script(tool, command(event, selector, data));
    // Recorded at 23:55 on 1 May and played from 00:05 on 4 May: little more than 48 hours, but
    // three calendar days. So 5 May is entered as 8 May.
    recorded[0].startDate = new Date(2026, 4, 1, 23, 55).getTime();
    localStorage.setItem('playback_start_date', new Date(2026, 4, 4, 0, 5).toISOString());
    new DittoscopeScriptsManager().setScript('s', recorded);
    await tool.startPlayback('s');
    expect(document.querySelector<HTMLInputElement>(selector)!.value).toBe(entered);
  });

  it('travels as far from the start as the tester did, and never to a time that is none', async () => {
    // The travel is caught here, so the test's own clock stays where it is.
    const travel = vi.spyOn(TimeTravel, 'setTimeTravelDate').mockImplementation(() => {});
    const inTwoDays = new Date();
    inTwoDays.setDate(inTwoDays.getDate() + 2);
    inTwoDays.setHours(8, 30, 0, 0);
    const to = (dateString: string) => command('TimeTravel', null, { dateString });
    // The invalid date is passed over without a travel, and the next step follows 10 ms later. The
    // missing element keeps the playback open while the day is read.
    await play(to('nonsense'), to(inTwoDays.toISOString()), click('missing'));
    vi.advanceTimersByTime(10);
    expect(travel.mock.calls).toEqual([[inTwoDays.getTime()]]);
    expect(document.querySelector('#day-text')!.textContent).toBe('DAY 0+2');
  });

  it.each([undefined, null, 'soon'])(
    'leaves the clock alone when the script began at "%s"',
    async (start) => {
      const travel = vi.spyOn(TimeTravel, 'setTimeTravelDate').mockImplementation(() => {});
      // The cases share one method to spy on, so calls left by an earlier case are cleared.
      travel.mockClear();
      const to = command('TimeTravel', null, { dateString: new Date().toISOString() });
      const loaded = script(tool, to);
      // The loaded script gets the unusable start while the outer one keeps a good one, so the
      // start that counts is that of the script holding the step.
      loaded[0].startDate = start as any;
      new DittoscopeScriptsManager().setScript('inner', loaded);
      await play(command('loadScript', '#a', 'inner'), click('b'));
      vi.advanceTimersByTime(100);
      expect([travel.mock.calls, done]).toEqual([[], ['b']]);
    },
  );
});

it('finds the user by role, and stops where there is none', async () => {
  const choose = (role: string) => command('change', 'div#login-view #user', role);
  await play(choose('site'), choose('admin'), click('a'));
  expect(document.querySelector('select')!.value).toBe('2');
  // The step for "admin" comes 10 ms after the first. It stops the playback, so the click after it
  // is not reached.
  vi.advanceTimersByTime(10);
  expect(window.alert).toHaveBeenLastCalledWith(expect.stringContaining("role 'admin'"));
  expect(tool.playingScript).toBe(false);
});

it('goes on once a state is saved, and only with the playback that saved it', async () => {
  // Holding on to `resolve` lets the test decide when the backup ends, here after another playback
  // has begun.
  let saved!: (success: boolean) => void;
  const backup = vi.spyOn(StateManager.prototype, 'Backup').mockImplementation(
    () =>
      new Promise((resolve) => {
        saved = resolve;
      }),
  );
  await play(command('backup', '#a', 'x'), click('a'));
  tool.togglePausePlayback();
  // A step forward while the state is being saved must not run the backup a second time.
  tool.stepForwardButtonClick();
  expect(backup.mock.calls).toEqual([['s.x']]);
  tool.stopPlayback();
  await play(click('b'), click('missing'));
  // The first backup ends during the second playback. `workOnState` sees another stack and leaves
  // the playback waiting at its missing element.
  saved(true);
  await Promise.resolve();
  vi.advanceTimersByTime(3000);
  expect(done).toEqual(['b']);
  expect(tool.cmd?.selector).toBe('#missing');
});

describe('before it starts', () => {
  const start = (changes: Partial<ScriptMetaData>) => {
    vi.useRealTimers();
    // The metadata fit this app except for `changes`, so a test sees just the difference it names.
    // The missing element keeps a started playback running.
    const checked = { ...metaData(tool), ...changes };
    new DittoscopeScriptsManager().setScript('s', [checked, click('missing')]);
    return tool.startPlayback('s');
  };

  it.each([
    [{ modality: '<b>X</b>', roleStart: 'site' }, 'Recorded modality: <b>X</b>'],
    [{ roleStart: 'site' }, 'Please switch to site'],
    [{ startingView: 'DashboardView' }, 'Please navigate to DashboardView'],
  ])('refuses %j', async (changes, text) => {
    const started = start(changes);
    expect(await answer('ok')).toContain(text);
    await started;
    expect(tool.playingScript).toBe(false);
  });

  it('says that a script without metadata can not be played', async () => {
    new DittoscopeScriptsManager().setScript('s', [null] as any);
    await tool.startPlayback('s');
    expect(window.alert).toHaveBeenLastCalledWith('Error: Script is missing a metadata object');
  });

  it('asks about each other difference once', async () => {
    // A browser without a version differs in both name and version, which makes four questions
    // from three changes.
    const started = start({ studyVersion: '0', clinicalTrial: 'X', browser: { name: 'Y' } });
    for (const text of ['Study Version', 'browser', 'browser version', 'clinical trial']) {
      expect(await answer('ok')).toContain(`Your ${text} is different`);
    }
    await started;
    expect(tool.playingScript).toBe(true);
  });

  it('compares old scripts on what they hold', async () => {
    // No dialog is answered here, so the playback starts just because these gaps do not count as
    // differences.
    await start({ autoVersion: 8, roleStart: '', startingView: '', browser: undefined, clinicalTrial: '' });
    expect(tool.playingScript).toBe(true);
  });

  it('waits for the texts of all languages with the bar off, and never at the cost of a recording', async () => {
    let arrive!: () => void;
    strings.fetchTexts = () =>
      new Promise((resolve) => {
        arrive = resolve;
      });
    const record = document.querySelector<HTMLButtonElement>('#record')!;
    const started = start({});
    expect([record.disabled, status()]).toEqual([true, 'Waiting for the texts of all languages...']);
    // The hidden button still works while the visible one is disabled, so a recording can begin
    // during the wait.
    document.querySelector<HTMLElement>('#DITTOSCOPE_START_RECORDING')!.click();
    const recorded = tool._scriptStack;
    arrive();
    await started;
    strings.fetchTexts = undefined;
    expect([tool.playingScript, tool.recordingScript, status()]).toEqual([false, true, 'Recording...']);
    // When the texts arrive, the start has to give way. The same stack object shows that the
    // recording was not replaced.
    expect(tool._scriptStack).toBe(recorded);
    tool.stopRecording(true);
    expect(record.disabled).toBe(false);
  });

  it('draws the screen in the chosen language before the first step, and back in the old one at the end', async () => {
    new DittoscopeScriptsManager().setScript('s', script(tool, click('a')));
    await CurrentContext().setContextLanguage('de-DE');
    // These are set directly, in place of choosing a language in the play dialog.
    Object.assign(tool, { selectedLanguage: 'de-DE', originalLang: 'en-US' });
    await tool.startPlayback('s');
    // The first step would otherwise run at once. Here it waits until the screen has been drawn in
    // German.
    expect([done, status()]).toEqual([[], 'Waiting for spinner...']);
    await vi.waitFor(() => expect(tool.spinnerIsShown).toBe(false));
    vi.advanceTimersByTime(1000);
    expect([drawnIn, done]).toEqual([['de-DE'], ['a']]);
    vi.advanceTimersByTime(1000);
    await vi.waitFor(() => expect(drawnIn).toEqual(['de-DE', 'en-US']));
  });

  it('gives the language back when it does not start', async () => {
    const { TevAutomationPlayScriptView } = await import('../views/TevAutomationPlayScriptView');
    // The second round shows that a refused start leaves nothing behind that would block or change
    // the next one.
    for (const _try of [1, 2]) {
      new DittoscopeScriptsManager().setScript('s', [{ ...metaData(tool), modality: 'X' }, click('a')]);
      vi.useRealTimers();
      const dialog = new TevAutomationPlayScriptView(tool);
      await dialog.render();
      await dialog.show();
      dialog.$('#scripts').val('s').trigger('change');
      dialog.$('#languages').val('de-DE');
      // Not awaited, because the refusal dialog keeps it open. The second call meets the lock that
      // this one still holds.
      const started = dialog.play();
      // A second tap changes nothing.
      await expect(dialog.play()).rejects.toThrow('already held');
      await answer('ok');
      await started;
      expect([CurrentContext().langLoc, tool.originalLang]).toEqual(['en-US', undefined]);
    }
  });
});

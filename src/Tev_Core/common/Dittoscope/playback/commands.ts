/*
 * Carries out the steps of a script during playback. `replayCommand` looks up the command's event
 * in `replays` and runs the function found there on the matched elements. A function that returns
 * "handled" has seen to what follows itself: it has armed another try, scheduled a step, tied the
 * playback to a promise or stopped it. The state of the playback lives on the tool, which these
 * functions read and change.
 */
import $ from 'jquery';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { LoginView } from '@/core/views/LoginView';
import { signatureBoxOf } from '@/core/widgets/SignatureBox';
import { TimeTravel } from '@/TimeTravel';
import { dateDiffInDays, isValidDate } from '../../utilities/DateTimeUtils';
import type { AutomationController } from '../AutomationController';
import { inputText, readDate, readTime } from '../dates';
import { find } from '../page';
import { StateManager } from '../storage/StateManager';
import type { Command } from '../types';

type Elements = JQuery<HTMLElement>;
/** Carries a command out. "handled" says that the next step is already taken care of. */
type Replay = (tool: AutomationController, command: Command, target: Elements) => unknown;

const logger = new Logger('AutomationController');
/** The first version whose scripts name a user by the role. */
const USERS_BY_ROLE = 15;

/** A real event of the page, which reaches every listener, however it was bound. */
function trigger(target: Elements, event: () => Event): void {
  // The factory makes a fresh event for each element, so that a `preventDefault` on one does not
  // carry over to the next.
  for (const element of target) element.dispatchEvent(event());
}

export function sendMouseEvent(clientX: number, clientY: number, element: Element, type: string): void {
  element.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, clientX, clientY }));
}

export function sendTouchEvent(clientX: number, clientY: number, element: Element, type: string): void {
  const touch = new Touch({
    identifier: Date.now(),
    target: element,
    clientX,
    clientY,
    radiusX: 2.5,
    radiusY: 2.5,
    rotationAngle: 10,
    force: 0.5,
  });
  const touches = { touches: [touch], changedTouches: [touch], targetTouches: [] };
  element.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, ...touches }));
}

const click: Replay = (_tool, _command, target) =>
  trigger(target, () => new MouseEvent('click', { bubbles: true, cancelable: true }));

/**
 * As in the browser, "focusin" bubbles and "focus" does not, so delegated listeners hear just the
 * former.
 */
const focus: Replay = (_tool, { event }, target) =>
  trigger(target, () => new FocusEvent(event, { bubbles: event === 'focusin' }));

/**
 * Unlike `click`, this reaches just the first match, at the recorded window coordinates.
 */
const mouse: Replay = (tool, { event, data }, target) =>
  tool.sendMouseEvent(data.clientX, data.clientY, target[0], event);

const touch: Replay = (tool, { event, data }, target) =>
  tool.sendTouchEvent(data.clientX, data.clientY, target[0], event);

function enter(target: Elements, value: string, type: string): void {
  // The value has to be in place before the event goes out, because listeners read it from the
  // element.
  target.val(value);
  trigger(target, () => new Event(type, { bubbles: true }));
}

/** Picks the user whom a script means: by the id on the recording device, or by the role. */
const user: Replay = (tool, { data }, target) => {
  // A script without a version counts as 0 and so as an old one. Version 14 still holds the user's
  // id, version 15 the role.
  if ((tool.scriptMetaData?.autoVersion ?? 0) < USERS_BY_ROLE) {
    enter(target, data, 'change');
    return;
  }
  const found = (QV.router.view() as LoginView).users.findWhere({ active: 1, role: data });
  if (found) {
    enter(target, String(found.id), 'change');
    return;
  }
  window.alert(
    `Could not find a user with role '${data}'. Please register a ${data} user and start a fresh playback session.`,
  );
  tool.stopPlayback();
  // The playback has been stopped, so the caller must not go on to a next step.
  return 'handled';
};

const value: Replay = (tool, command, target) => {
  const { event, selector, data } = command;
  // A signature is kept as strokes and not as an input's value, so no event is sent for it. Where
  // the element has no signature box, the step passes without effect.
  if (selector === '.signature-box') {
    const signature = signatureBoxOf(target[0]);
    if (signature) signature.strokes = data;
    return;
  }
  if (event === 'change' && selector === 'div#login-view #user') return user(tool, command, target);
  enter(target, data, event);
};

/** "change" of "change.date-input". */
const pageEvent = (event: string): string => event.split('.')[0];

const date: Replay = (tool, { event, data }, target) => {
  // Text that is no date is logged and entered as it stands, as a tester may have typed it. A real
  // date is first moved to fit the playback's start and then written in the form that this input
  // takes.
  const isDate = isValidDate(readDate(data));
  if (!isDate) logger.error(`Invalid date was found: ${data}`);
  const text = isDate ? inputText(target[0], tool.getRelativeDate(data), 'dateFormat') : data;
  enter(target, text, pageEvent(event));
};

/**
 * A time of day is put into the input's format but not shifted, unlike a date: "7:45 pm" becomes
 * "19:45" in a text field.
 */
const time: Replay = (_tool, { event, data }, target) =>
  enter(target, inputText(target[0], readTime(data), 'timeOutput'), pageEvent(event));

const timeTravel: Replay = (tool, { data }) => {
  if (!data?.dateString) throw new Error('TimeTravel cmd.data.dateString not found');
  const travelDate = tool.getRelativeDate(data.dateString);
  // It also takes the script's start to work it out. A clock set to no date at all would stay so.
  if (!isValidDate(travelDate)) {
    logger.error(`Invalid date was found: ${data.dateString}`);
    return;
  }
  // The travelled clock keeps the seconds of the real one.
  travelDate.setSeconds(0, 0);
  // The day shown counts from the start of the playback, so travelling to two days after it
  // displays day 2.
  const day = dateDiffInDays(travelDate, tool.getPlaybackStartDate());
  TimeTravel.setTimeTravelDate(travelDate.getTime());
  tool.displayDay(day);
};

/** Pictures are documents of their own within the page. */
const imageTap: Replay = (tool, command) => {
  const { event, selector } = command;
  const pictures = [...document.querySelectorAll<HTMLObjectElement>('object.imageSvg')];
  // A picture that has no accessible document yet is skipped. If no picture holds the shape, the
  // step is armed for another try instead of failing.
  const shapes = pictures.flatMap(({ contentDocument }) =>
    contentDocument ? find(selector, contentDocument).toArray() : [],
  );
  if (shapes.length > 0) return click(tool, command, $(shapes));
  // The part after the dot is cut for the status line: "DedevEroImageWidgetModal_2_5_0.respond"
  // shows as "DedevEroImageWidgetModal_2_5_0".
  const widget = event === 'Tev_ImageWidget' ? event : event.split('.')[0];
  tool.armStep(1000);
  tool.controlsView.setInfoText(`Waiting for ${widget} ${selector}`);
  return 'handled';
};

/** While it is paused, one step forward takes a picture whole, so that the bar comes back. */
const pictureStep =
  (operation: 'hideControlsBeforeScreenshot' | 'captureScreenshot'): Replay =>
  (tool) => {
    tool[operation]();
    if (tool.playingScriptPaused) tool.playingScriptStepForward = true;
  };

const loadScript: Replay = (tool, { data }) => {
  // Once the script is pushed, `tool.cmd` is the first command of the loaded script, so the wait
  // below is that command's own. No command at this point means an empty script.
  tool.pushScript(data);
  if (!tool.cmd) throw new Error(`The script "${data}" is empty`);
  tool.scheduleNext(tool.cmd.wait);
  return 'handled';
};

/** The playback goes on when the work is done, unless it was stopped meanwhile. */
function workOnState(tool: AutomationController, work: Promise<unknown>): 'handled' {
  // The stack's identity marks this playback. If it has been replaced by the time the work ends,
  // the late result must not advance whatever runs now.
  const stack = tool._scriptStack;
  tool.isWorkingOnState = true;
  // `finally` also runs when the work fails, so a failed backup or restore does not leave the
  // playback waiting.
  void work.finally(() => {
    if (tool._scriptStack !== stack) return;
    tool.isWorkingOnState = false;
    tool.setupNextCmd();
  });
  return 'handled';
}

/**
 * State "x" of script "s" is stored as "s.x", so two scripts can use the same state name without
 * overwriting each other.
 */
const stateName = (tool: AutomationController, name: string): string => `${tool.scriptName}.${name}`;

const backup: Replay = (tool, { data }) =>
  workOnState(tool, new StateManager().Backup(stateName(tool, data)));

const restore: Replay = (tool, { data }) => {
  const states = new StateManager();
  states.setCurData(stateName(tool, data.scriptName));
  // Until the page is gone, nothing may act on the restored data.
  const pageIsGone = new Promise(() => {});
  // When the app is restarting, the chain waits on a promise that does not settle, so
  // `workOnState` takes no further step. Otherwise the playback continues as after a backup.
  return workOnState(
    tool,
    states.Restore(data).then((isRestarting) => isRestarting && pageIsGone),
  );
};

const deleteBackup: Replay = (tool, { data }) => new StateManager().deleteBackup(stateName(tool, data));

/** Scripts of older recorders name a row by its position. */
const gatewayRow: Replay = (tool, command) => {
  logger.warn('gatewayRowSelect is depricated.  re-record or convert to use tr#id');
  // The position counts from zero over all rows that match, header rows included, so the selector
  // must stay as it is for old scripts to hit the same row.
  const row = $<HTMLElement>('table.table.scrollable tr').eq(command.data);
  if (row.length === 0) {
    tool.armStep(1000);
    tool.controlsView.setInfoText('Waiting for Gatweay to load ...');
    return 'handled';
  }
  // A row already marked `bg-info` gets no click, and the step counts as done.
  if (!row.hasClass('bg-info')) return click(tool, command, row);
};

/**
 * The keys must match the event names stored in scripts, suffixes such as ".date-input" included.
 * Dropping one leaves existing scripts with a step that is logged and passed over. A Map also
 * keeps an event called "constructor" from finding anything inherited.
 */
const replays = new Map<string, Replay>([
  ['click', click],
  ['focus', focus],
  ['focusin', focus],
  ...['mousedown', 'mousemove', 'mouseup'].map((type) => [type, mouse] as const),
  ...['touchstart', 'touchmove', 'touchend'].map((type) => [type, touch] as const),
  ['change', value],
  ['input', value],
  ['change.date-input', date],
  ['input.date-input', date],
  ['change.time-input', time],
  ['input.time-input', time],
  [
    'keypress',
    (_tool, { data }, target) =>
      trigger(target, () => new KeyboardEvent('keypress', { key: data, bubbles: true })),
  ],
  ['window.scroll', (_tool, { data: [left, top] }) => window.scrollTo(left, top)],
  ['TimeTravel', timeTravel],
  ['hideControlsBeforeScreenshot', pictureStep('hideControlsBeforeScreenshot')],
  ['captureScreenshot', pictureStep('captureScreenshot')],
  ['showControlsAfterScreenshot', (tool) => tool.showControlsAfterScreenshot()],
  ['Tev_ImageWidget', imageTap],
  ['DedevEroImageWidgetModal_2_5_0.respond', imageTap],
  ['loadScript', loadScript],
  ['backup', backup],
  ['restore', restore],
  ['deleteBackup', deleteBackup],
  ['gatewayRowSelect', gatewayRow],
]);

export function replayCommand(tool: AutomationController, command: Command, target: Elements): unknown {
  const replay = replays.get(command.event);
  if (replay) return replay(tool, command, target);
  logger.error(`>>> UNIMPLEMENTED EVENT: ${JSON.stringify(command)}`);
}

/*
 * Tests time travel against a faked clock, a mocked alarm manager and stubbed session, router and
 * alarm services. The tests rest on one difference: `new Date()` follows the travelled clock,
 * while `Date.now()` stays real. `TimeTravel` is a single shared object, so `beforeEach` builds
 * the page and starts it, and `afterEach` brings it back to real time. The cases cover jumps,
 * alarms set while travelling, a restart with a stored offset, the pickers and hiding the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from './application';
import { AlarmManager } from './core/schedule/AlarmManager';
import { TimeTravel } from './TimeTravel';
import './wrapperjs';

/**
 * Hoisted because the `vi.mock` factory is moved above ordinary declarations. The separate name
 * also keeps the original function in reach once travel has replaced `AlarmManager.addAlarm`.
 */
const addAlarm = vi.hoisted(() => vi.fn());
vi.mock('./core/schedule/AlarmManager', () => ({ AlarmManager: { addAlarm, cancelAlarm: vi.fn() } }));

const KEY = 'Pellomar_Time_Traveled';
const MINUTE = 60_000;
/**
 * Odd seconds and milliseconds, so that the tests can see which parts of the real time a jump
 * keeps.
 */
const NOW = new Date(2025, 2, 7, 10, 15, 42, 345);
const at = (hours: number, minutes: number, day = 7) => new Date(2025, 2, day, hours, minutes).getTime();
const alarmAt = (time: Date) => AlarmManager.addAlarm(1, time, '', '', 'daily');
const dialog = () => document.querySelector('dialog')!;

let storedAlarms: any[];
const render = vi.fn();
const restartSession = vi.fn();

/**
 * `destroy` reports success at once, so code waiting for that callback goes on without a database.
 */
function storedAlarm(id: number, repeat: string) {
  const destroy = vi.fn(({ success }) => success());
  return { get: (name: string) => ({ id, repeat })[name], destroy };
}

/**
 * Picks one value and closes the dialog. A colon in the text selects the time field, as in
 * "12:30"; "2025-3-9" goes to the date field.
 */
async function choose(text: string, button = '.btn-primary') {
  const input = document.querySelector<any>(text.includes(':') ? '#timeTravelTimeBox' : '#timeTravelDateBox');
  input._flatpickr.setDate(text, true);
  dialog().querySelector<HTMLButtonElement>(button)!.click();
  // Lets the waiting promises run, so that the time dialog is open before the next call looks for
  // it.
  await vi.advanceTimersByTimeAsync(0);
}

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  // `showModal` does nothing here, and `close` sets the return value before it fires the event, so
  // listeners can read it.
  HTMLDialogElement.prototype.showModal = vi.fn();
  HTMLDialogElement.prototype.close = function (value = '') {
    this.returnValue = value;
    this.dispatchEvent(new Event('close'));
  };
  // Set before `init`, because replacing the body later would throw away whatever `init` had added
  // to it.
  document.body.innerHTML = '<div id="timeTravel"><h2 class="ui-title"></h2></div>';
  // Alarms are retimed only under this app name, so the alarm tests depend on it.
  QV.appName = 'Mivora App';
  QV.getStrings = vi.fn();
  QV.router = { view: () => ({ render }) } as any;
  QV.security = {
    pauseSessionTimeOut: vi.fn(),
    setTimeoutLastCheck: vi.fn(),
    setLastActive: vi.fn(),
    restartSessionTimeOut: restartSession,
  } as any;
  storedAlarms = [storedAlarm(7000, 'daily'), storedAlarm(8000, 'once')];
  QV.Collection.ActiveAlarms = { fetchCollection: async () => ({ models: storedAlarms }) };
  QV.Helpers.rescheduleAlarms = vi.fn();
  // Runs the wrapped branch directly, as if the app were inside its native shell.
  vi.spyOn(QV.Wrapper, 'exec').mockImplementation(({ execWhenWrapped }: any) => execWhenWrapped());
  TimeTravel.init();
});

afterEach(async () => {
  // The order matters. With the past forbidden again, stopping takes its full course; stopping
  // also starts a new tick, which `removeTimeTravel` then cancels. The zero advance lets pending
  // promises finish before the mocks are cleared and the real timers return.
  TimeTravel.setAllowPast(false);
  TimeTravel.stopTimeTravel();
  TimeTravel.removeTimeTravel();
  await vi.advanceTimersByTimeAsync(0);
  vi.clearAllMocks();
  vi.useRealTimers();
});

describe('a jump', () => {
  // From 10:15:42.345 to 12:00 gives 12:00:42.000: the seconds are carried over and the
  // milliseconds dropped, hence an offset just short of 1 h 45 min.
  it('moves only the current time, to the chosen minute with the real seconds', () => {
    TimeTravel.setTimeTravelDate(at(12, 0));
    expect(new Date()).toEqual(new Date(2025, 2, 7, 12, 0, 42));
    expect(new Date()).toBeInstanceOf(Date);
    expect(Date.now()).toBe(NOW.getTime());
    expect(new Date(5).getTime()).toBe(5);
    expect(localStorage.getItem(KEY)).toBe(String(((1 * 60 + 44) * 60 + 59) * 1000 + 655));
    expect(restartSession).toHaveBeenCalledOnce();
  });

  // The jump lands at 23:59:42 on 5 March; a minute of ticks later the display has passed
  // midnight.
  it('goes into the past too, and the clock runs on there', () => {
    TimeTravel.setTimeTravelDate(at(23, 59, 5));
    expect(Number(localStorage.getItem(KEY))).toBeLessThan(0);
    vi.advanceTimersByTime(MINUTE);
    expect(document.querySelector('.ui-title')!.textContent).toBe('03/06/2025 00:00');
  });

  // The daily alarm is cancelled and destroyed before rescheduling; the one set for once keeps its
  // record.
  it('sets the repeating alarms anew in the native shell', async () => {
    TimeTravel.setTimeTravelDate(at(12, 0));
    await vi.advanceTimersByTimeAsync(0);
    expect(AlarmManager.cancelAlarm).toHaveBeenCalledExactlyOnceWith(7000);
    expect(storedAlarms.map(({ destroy }) => destroy.mock.calls.length)).toEqual([1, 0]);
    expect(QV.Helpers.rescheduleAlarms).toHaveBeenCalledOnce();
    expect(render).toHaveBeenCalledOnce();
  });

  // A failed read must not leave the app without its schedule.
  it('sets alarms anew even when the stored ones cannot be read', async () => {
    QV.Collection.ActiveAlarms.fetchCollection = () => Promise.reject(new Error('closed'));
    TimeTravel.setTimeTravelDate(at(12, 0));
    await vi.advanceTimersByTimeAsync(0);
    expect(QV.Helpers.rescheduleAlarms).toHaveBeenCalledOnce();
  });

  it('leaves alarms and view alone where the past is allowed', async () => {
    TimeTravel.setAllowPast(true);
    TimeTravel.setTimeTravelDate(at(12, 0));
    await vi.advanceTimersByTimeAsync(0);
    expect(QV.Helpers.rescheduleAlarms).not.toHaveBeenCalled();
    expect(render).not.toHaveBeenCalled();
  });
});

describe('an alarm asked for while travelling', () => {
  // The second alarm has no lead left and is dropped. The first is due at 14:30:42 on the
  // travelled clock, 30 minutes ahead, so it is handed on for 10:45:42.345 real time. A wrapper
  // put on twice, or one holding the first jump's offset, would give another time.
  it('rings when the travelled clock reaches its time, after two jumps as well', () => {
    TimeTravel.setTimeTravelDate(at(12, 0));
    TimeTravel.setTimeTravelDate(at(14, 0));
    alarmAt(new Date(new Date().getTime() + 30 * MINUTE));
    alarmAt(new Date());
    expect(addAlarm).toHaveBeenCalledOnce();
    expect(addAlarm.mock.calls[0][1]).toEqual(new Date(NOW.getTime() + 30 * MINUTE));
  });

  it('is the alarm manager’s own again after a stop', () => {
    TimeTravel.setTimeTravelDate(at(12, 0));
    TimeTravel.stopTimeTravel();
    expect(AlarmManager.addAlarm).toBe(addAlarm);
    expect(new Date()).toEqual(NOW);
    expect(localStorage.getItem(KEY)).toBeNull();
    expect(TimeTravel.isInitialized()).toBe(false);
  });
});

describe('a start', () => {
  // Resuming is no jump: the clock and the alarm wrapper come back, but the session timers are
  // left alone.
  it('goes on travelling by the stored offset', () => {
    localStorage.setItem(KEY, String(-2 * MINUTE));
    TimeTravel.init();
    expect(new Date().getTime()).toBe(NOW.getTime() - 2 * MINUTE);
    expect(AlarmManager.addAlarm).not.toBe(addAlarm);
    expect(restartSession).not.toHaveBeenCalled();
  });

  it('stays in real time when the stored offset is no number', () => {
    localStorage.setItem(KEY, 'soon');
    TimeTravel.init();
    expect(new Date()).toEqual(NOW);
  });
});

describe('the pickers', () => {
  beforeEach(() => {
    // One tick draws the clock with the button clicked next. It also moves the real seconds from
    // 42 to 43, which the first picker test expects.
    vi.advanceTimersByTime(1000);
    document.querySelector<HTMLButtonElement>('#setTimeTravel')!.click();
  });

  it('travel to the picked date and time', async () => {
    await choose('2025-3-9');
    await choose('12:30');
    expect(new Date()).toEqual(new Date(2025, 2, 9, 12, 30, 43));
    expect(document.querySelector('dialog')).toBeNull();
  });

  // Here the first button of the time dialog is the one that cancels. The date picked before it
  // must then have no effect.
  it('change nothing when either is cancelled', async () => {
    await choose('2025-3-9');
    await choose('12:30', '.btn');
    expect(new Date().getTime()).toBe(Date.now());
    expect(restartSession).not.toHaveBeenCalled();
  });

  it.each([
    { allowPast: false, travels: false },
    { allowPast: true, travels: true },
  ])('a time behind both clocks, past allowed: $allowPast', async ({ allowPast, travels }) => {
    // The travelled clock shows 12:00 and the real one 10:15, so 9:05 is behind both. With the
    // past forbidden, that choice ends travel and the hour is 10 again; otherwise the clock goes
    // to 9.
    TimeTravel.setTimeTravelDate(at(12, 0));
    TimeTravel.setAllowPast(allowPast);
    await choose('2025-3-7');
    await choose('9:05');
    expect(localStorage.getItem(KEY) !== null).toBe(travels);
    expect(new Date().getHours()).toBe(travels ? 9 : 10);
  });
});

// Ticks go on while the display is off, so switching it on again brings the clock back without
// another `init`.
it('shows no clock where the environment has no time travel', () => {
  TimeTravel.displayTimeTravel(false);
  vi.advanceTimersByTime(2000);
  expect(document.querySelector('#setTimeTravel')).toBeNull();
  TimeTravel.displayTimeTravel(true);
  vi.advanceTimersByTime(2000);
  expect(document.querySelector('.ui-title')!.textContent).toBe('03/07/2025 10:15');
});

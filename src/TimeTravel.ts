/*
 * Shifts the time the app sees and keeps alarms, session timers and the shown clock in step with
 * it. A picked date and time end in either `setTimeTravelDate` or `stopTimeTravel`; `init` resumes
 * from a stored offset. A timer that renews itself each second sets the app clock again and
 * redraws the display. While travelling, `AlarmManager.addAlarm` is replaced by a wrapper that
 * converts travelled times to real ones.
 */
import { QV } from './application';
import { Logger } from './core/log/Logger';
import { AlarmManager } from './core/schedule/AlarmManager';
import { setAppClock, useRealClock } from './timeTravel/appClock';
import { showClock } from './timeTravel/clockDisplay';
import { addPickerInputs, pick, pickerInput } from './timeTravel/PickerDialog';
import { retimeAlarms } from './timeTravel/repeatingAlarms';

const logger = new Logger('TimeTravel');
const STORED_OFFSET = 'Pellomar_Time_Traveled';
const SECOND = 1000;

type AddAlarm = typeof AlarmManager.addAlarm;

/**
 * Lets testers move the app's clock. The travelled time keeps a fixed offset from the real one, which is
 * stored, so that travel goes on after a restart. `Date.now()` is always the real time.
 */
class TimeTravelService {
  /**
   * Milliseconds from real to travelled time, negative for the past; undefined after a stop.
   */
  timeTraveled?: number;
  timeTraveling = false;
  enableTimeTravel = true;
  hideTimeTravel = false;
  allowPast = false;
  initialized = false;
  /**
   * The manager's own function while the wrapper is in place. Being set also marks that the
   * wrapper is on.
   */
  savedAddAlarm?: AddAlarm;
  private tickTimer?: ReturnType<typeof setTimeout>;

  init(): void {
    if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', addPickerInputs);
    else addPickerInputs();
    // A missing or non-numeric entry parses to NaN and leaves the app in real time.
    const offset = Number.parseInt(localStorage.getItem(STORED_OFFSET) ?? '', 10);
    if (!Number.isNaN(offset)) {
      this.timeTraveled = offset;
      this.timeTraveling = true;
      this.replaceAddAlarm();
      setAppClock(Date.now() + offset);
    }
    this.updateTimeTravelClock();
    this.initialized = true;
  }

  isInitialized(): boolean {
    return this.initialized;
  }

  setAllowPast(value: boolean): void {
    this.allowPast = value;
  }

  setHideTimeTravel(value: boolean): void {
    this.hideTimeTravel = value;
  }

  displayTimeTravel(enable: boolean): void {
    this.enableTimeTravel = enable;
    // The drawing waits for the current call stack to end, and is left out before there is a
    // router.
    if (document.querySelector('#timeTravel') && QV.router) setTimeout(() => this.renderView(), 0);
  }

  /** Jumps to a minute, given in milliseconds; the seconds stay those of the real clock. */
  setTimeTravelDate(newDate: number): void {
    const now = Date.now();
    // Choosing 12:00 at 10:15:42.345 gives the target 12:00:42.000 and an offset of 6,299,655 ms.
    const target = newDate + new Date(now).getSeconds() * SECOND;
    this.timeTraveled = target - now;
    // A number, not its text: the test tool watches this call and takes the offset from it.
    localStorage.setItem(STORED_OFFSET, this.timeTraveled as unknown as string);
    clearTimeout(this.tickTimer);
    setAppClock(target);
    // Comes before the alarms are retimed, so that those set anew pass through the wrapper. On a
    // second jump it is already there.
    if (!this.timeTraveling) this.replaceAddAlarm();
    this.resetSessionTimers();
    this.retimeAlarms('Error rescheduling Alarms');
    this.timeTraveling = true;
    this.renderView();
    this.updateTimeTravelClock();
  }

  /**
   * The real clock and the original `addAlarm` are back before the alarms are set anew; otherwise
   * their times would still be converted. The display keeps ticking, in real time.
   */
  stopTimeTravel(): void {
    clearTimeout(this.tickTimer);
    useRealClock();
    if (this.timeTraveling) this.restoreAddAlarm();
    this.resetSessionTimers();
    this.retimeAlarms('Error rescheduling alarms');
    localStorage.removeItem(STORED_OFFSET);
    this.timeTraveling = false;
    this.timeTraveled = undefined;
    this.updateTimeTravelClock();
    this.renderView();
    this.initialized = false;
  }

  /** Stops the clock where it stands; travel itself goes on. */
  removeTimeTravel(): void {
    clearTimeout(this.tickTimer);
    pickerInput('date')?.remove();
  }

  updateTimeTravelClock(initialDelay = SECOND): ReturnType<typeof setTimeout> {
    // Leaves one pending tick at most, however often this is called.
    clearTimeout(this.tickTimer);
    this.tickTimer = setTimeout(() => this.tick(), initialDelay);
    return this.tickTimer;
  }

  changeTime(): void {
    document.querySelector<HTMLElement>('#setTimeTravel')?.blur();
    this.pickTime().catch((error) => logger.error('Error picking a time', error));
  }

  /**
   * Asks for the date, then the time, and acts only when both fields hold a value.
   */
  private async pickTime(): Promise<void> {
    const now = new Date();
    await pick('date', [now.getFullYear(), now.getMonth() + 1, now.getDate()].join('-'));
    const date = pickerInput('date');
    const time = pickerInput('time');
    if (!date?.value || !time) return;
    const current = new Date();
    await pick('time', [current.getHours(), current.getMinutes()].join(':'));
    // Read before both fields are emptied for the next use; an empty text on either side makes
    // this falsy.
    const picked = date.value && time.value && [date.value, time.value];
    date.value = '';
    time.value = '';
    if (picked) this.applyPicked(picked[0], picked[1]);
  }

  /** A time that lies ahead of neither clock is the way back to the real one. */
  private applyPicked(dateText: string, timeText: string): void {
    const [year, month, day] = dateText.split('-').map(Number);
    const [hours, minutes] = timeText.split(':').map(Number);
    // The text counts months from 1 and `Date` from 0, so "2025-3-9" becomes month 2. Seconds are
    // zero, so picking the current minute is not ahead of the clock.
    const chosen = new Date(year, month - 1, day, hours, minutes).getTime();
    // `Date.now()` is the real clock and `new Date()` the travelled one. Having gone back to 8:00
    // at a real 10:15, a tester can still move on to 9:05, which is ahead of the travelled clock.
    if (this.allowPast || chosen > Date.now() || chosen > new Date().getTime())
      this.setTimeTravelDate(chosen);
    else this.stopTimeTravel();
  }

  private tick(): void {
    if (this.timeTraveling) setAppClock(Date.now() + this.timeTraveled!);
    if (this.enableTimeTravel && !this.hideTimeTravel) showClock(new Date(), () => this.changeTime());
    this.updateTimeTravelClock();
  }

  /** While travelling, an alarm rings when the travelled clock reaches its time; a past one isn't set. */
  private replaceAddAlarm(): void {
    // Wrapping twice would save the wrapper as the original, and a stop could no longer restore
    // it.
    if (this.savedAddAlarm) return;
    const addAlarm = AlarmManager.addAlarm;
    this.savedAddAlarm = addAlarm;
    AlarmManager.addAlarm = async (id, date, ...rest) => {
      // Worked out at each call, so one wrapper serves later jumps with other offsets.
      const lead = date.getTime() - new Date().getTime();
      if (lead > 0) await addAlarm.call(AlarmManager, id, new Date(Date.now() + lead), ...rest);
    };
  }

  private restoreAddAlarm(): void {
    if (this.savedAddAlarm) AlarmManager.addAlarm = this.savedAddAlarm;
    this.savedAddAlarm = undefined;
  }

  private resetSessionTimers(): void {
    QV.security.pauseSessionTimeOut();
    QV.security.setTimeoutLastCheck();
    QV.security.setLastActive();
    QV.security.restartSessionTimeOut();
  }

  /**
   * Skipped where the past is allowed, and under other app names.
   */
  private retimeAlarms(failure: string): void {
    if (QV.appName === 'Mivora App' && !this.allowPast) retimeAlarms(failure);
  }

  /**
   * Catches its own errors, since callers don't wait for it.
   */
  private async renderView(): Promise<void> {
    if (this.allowPast) return;
    try {
      await QV.router?.view()?.render();
    } catch (error) {
      logger.error('Error rendering view', error);
    }
  }
}

export const TimeTravel = new TimeTravelService();

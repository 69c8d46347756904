import { Logger } from '../log/Logger';
import { ActiveAlarm, ActiveAlarms } from '../storage/models/ActiveAlarm';
import { askForNotifications, ring } from './ring';

const logger = new Logger('AlarmManager');
const timers = new Map<number, ReturnType<typeof setTimeout>>();

export interface AlarmVolume {
  /** percent */
  alarmVolume: number;
  vibrate: boolean;
  /** seconds until the phone's own sound settings return */
  resetDelay: number;
}

/** The same clock time on the next day, whatever daylight saving does in between. */
function nextDay(date: Date): Date {
  const next = new Date(date.getTime());
  next.setDate(next.getDate() + 1);
  return next;
}

/**
 * Sets the alarms of the app. They ring while the page is open; each start sets them anew. Its operations are
 * called through this object, since time travel replaces `addAlarm` on it.
 */
export const AlarmManager = {
  async addAlarm(
    id: number,
    date: Date,
    title: string,
    message: string,
    repeat = 'once',
    scheduleId?: string,
    volume?: AlarmVolume,
  ): Promise<void> {
    clearTimeout(timers.get(id));
    askForNotifications();
    const goOff = () => {
      ring({ title, message, scheduleId, volume });
      if (repeat === 'daily') wait(nextDay(date));
      else void AlarmManager.cancelAlarm(id);
    };
    const wait = (next: Date) => {
      date = next;
      // The raw clock: a travelled date has been turned into a real one before it comes here.
      timers.set(id, setTimeout(goOff, Math.max(0, next.getTime() - Date.now())));
    };
    wait(date);
    await new ActiveAlarm({ id, repeat, scheduleId })
      .save()
      .catch((error: unknown) => logger.error(`Alarm ${id} is set but not recorded`, error));
  },

  async cancelAlarm(id: number): Promise<void> {
    clearTimeout(timers.get(id));
    timers.delete(id);
    await new ActiveAlarms()
      .destroy(id)
      .catch((error: unknown) => logger.error(`Alarm ${id} is cancelled but still recorded`, error));
  },
};

import { Logger } from '../log/Logger';
import { ActiveAlarm, ActiveAlarms } from '../storage/models/ActiveAlarm';
import { askForNotifications, ring } from './ring';
import { callAt } from './timer';

const logger = new Logger('AlarmManager');
/** By an alarm's id, the function that stops its timer. */
const timers = new Map<number, () => void>();

export interface AlarmVolume {
  /** percent */
  alarmVolume: number;
  vibrate: boolean;
  /** seconds until the phone's own sound settings return */
  resetDelay: number;
}

/** The next time ahead at the same clock time, whatever daylight saving does in between. */
function nextDaily(date: Date): Date {
  const next = new Date(date.getTime());
  do next.setDate(next.getDate() + 1);
  while (next.getTime() <= Date.now());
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
    timers.get(id)?.();
    askForNotifications();
    const wait = (time: Date) => {
      const goOff = () => {
        ring({ title, message, scheduleId, volume });
        if (repeat === 'daily') wait(nextDaily(time));
        else void AlarmManager.cancelAlarm(id);
      };
      // A travelled time has been turned into a real one before it comes here.
      timers.set(id, callAt(time.getTime(), goOff));
    };
    wait(date);
    await new ActiveAlarm({ id, repeat, scheduleId })
      .save()
      .catch((error: unknown) => logger.error(`Alarm ${id} is set but not recorded`, error));
  },

  async cancelAlarm(id: number): Promise<void> {
    timers.get(id)?.();
    timers.delete(id);
    await new ActiveAlarms()
      .destroy(id)
      .catch((error: unknown) => logger.error(`Alarm ${id} is cancelled but still recorded`, error));
  },
};

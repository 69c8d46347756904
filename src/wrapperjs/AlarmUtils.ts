import { QV } from '@/application';

const MINUTE = 60_000;

/** Pure functions for the ids of an alarm with its reminders, and for how many of these are still to come. */
export const AlarmUtils = {
  /** Each alarm owns a thousand ids, so two alarms never meet. */
  generateIds(start: number, reminders = 0): number[] {
    return Array.from({ length: reminders + 1 }, (_, i) => start * 1000 + i);
  },

  /** `initialTime` in milliseconds, `interval` in minutes. An alarm ahead also counts the time until it. */
  getReminders(initialTime: number, reminders?: number, interval?: number): number {
    if (reminders === undefined || !interval) return 0;
    const now = Math.floor(new Date().getTime() / MINUTE);
    const end = Math.floor(initialTime / MINUTE) + reminders * interval;
    return now > end ? 0 : Math.ceil((end - now) / interval);
  },
};

Object.assign(QV.Wrapper.Utils, AlarmUtils);

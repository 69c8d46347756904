import { zeroPad } from '@/core/dates';

/** The clock time of a date as the time picker takes it, without seconds. */
export const buildOrbantaTimeString = (date?: Date): string =>
  date ? `${zeroPad(date.getHours(), 2)}:${zeroPad(date.getMinutes(), 2)}:00` : '';

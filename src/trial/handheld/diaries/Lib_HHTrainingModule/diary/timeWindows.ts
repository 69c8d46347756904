import { timeStamp } from '@/core/dates';
import { buildOrbantaTimeString } from '../utilities';

const HOUR = 3_600_000;
const loadTime = timeStamp(new Date());

function midnight(daysAhead: number): Date {
  const date = new Date();
  date.setDate(date.getDate() + daysAhead);
  date.setHours(0, 0, 0, 0);
  return date;
}

/** A bound that is worked out each time a picker shows, and stands still in screenshots. */
const bound = (date: () => Date) => ({
  evaluate: async () => timeStamp(date()),
  screenshots: { values: [loadTime] },
});

const hoursFromNow = (hours: number) => async () =>
  buildOrbantaTimeString(new Date(new Date().getTime() + hours * HOUR));

const asText = (date: () => Date) => async () => String(date());

const now = () => new Date();
const twoDaysAgo = () => midnight(-2);
const inTwoDays = () => midnight(2);

export const datesAroundToday = { min: bound(twoDaysAgo), max: bound(inTwoDays) };
export const datesUntilNow = { min: bound(twoDaysAgo), max: bound(now) };

export const spinnerDates = {
  minDate: asText(twoDaysAgo),
  maxDate: asText(inTwoDays),
  initialDate: asText(now),
};

/** Near midnight the window reaches into the next day or the one before. */
export const timesAroundNow = {
  minTime: hoursFromNow(-4),
  maxTime: hoursFromNow(4),
  defaultValue: hoursFromNow(0),
};

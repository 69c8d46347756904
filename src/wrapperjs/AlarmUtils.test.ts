import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AlarmUtils } from './AlarmUtils';

const NOW = Date.UTC(2025, 2, 7, 9, 5, 30);

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
});
afterEach(() => {
  vi.useRealTimers();
});

it('gives each alarm and its reminders ids of their own', () => {
  expect(AlarmUtils.generateIds(7, 3)).toEqual([7000, 7001, 7002, 7003]);
  expect(AlarmUtils.generateIds(7)).toEqual([7000]);
});

it.each([
  { minutes: 0, left: 4 },
  { minutes: -20, left: 3 },
  { minutes: -60, left: 0 },
  { minutes: -61, left: 0 },
  { minutes: 30, left: 6 },
])('an alarm $minutes minutes from now has $left reminders to come', ({ minutes, left }) => {
  expect(AlarmUtils.getReminders(NOW + minutes * 60_000, 4, 15)).toBe(left);
});

it('counts none where reminders or interval are not configured', () => {
  expect(AlarmUtils.getReminders(NOW, undefined, 15)).toBe(0);
  expect(AlarmUtils.getReminders(NOW, 4)).toBe(0);
});

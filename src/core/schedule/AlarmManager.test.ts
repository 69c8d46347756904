/*
 * Tests a daily alarm on a faked clock that starts an hour before it is due. `ring` is mocked, so
 * counting its calls tells how often the alarm went off.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ActiveAlarms } from '../storage/models/ActiveAlarm';
import { AlarmManager } from './AlarmManager';
import { ring } from './ring';

vi.mock('./ring', () => ({ ring: vi.fn(), askForNotifications: vi.fn() }));

const MINUTE = 60_000;
const rings = () => vi.mocked(ring).mock.calls.length;
const setAlarm = () => AlarmManager.addAlarm(7, new Date('2024-03-12T08:00'), 'Diary', 'Now', 'daily');

beforeEach(() => {
  vi.mocked(ring).mockClear();
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: new Date('2024-03-12T07:00') });
});
afterEach(() => vi.useRealTimers());

it('rings every day until it is cancelled', async () => {
  void setAlarm();
  // One millisecond short of 08:00 nothing may ring yet.
  vi.advanceTimersByTime(60 * MINUTE - 1);
  expect(rings()).toBe(0);
  vi.advanceTimersByTime(1);
  expect(rings()).toBe(1);
  vi.advanceTimersByTime(24 * 60 * MINUTE);
  expect(rings()).toBe(2);
  void AlarmManager.cancelAlarm(7);
  vi.advanceTimersByTime(24 * 60 * MINUTE);
  expect(rings()).toBe(2);
  // Cancelling was not awaited, so the real clock returns and `waitFor` polls until the stored
  // alarm is gone.
  vi.useRealTimers();
  await vi.waitFor(async () => expect(await ActiveAlarms.fetchCollection()).toHaveLength(0));
});

it('rings once, and soon, after the device has slept over its time', () => {
  void setAlarm();
  vi.advanceTimersByTime(MINUTE);
  // This moves the date without running timers, as sleep does. Three due times have passed by
  // then, yet one ring follows.
  vi.setSystemTime(new Date('2024-03-14T10:00'));
  vi.advanceTimersByTime(MINUTE);
  expect(rings()).toBe(1);
  vi.setSystemTime(new Date('2024-03-15T08:00'));
  vi.advanceTimersByTime(MINUTE);
  expect(rings()).toBe(2);
});

/*
 * Checks that importing the trainer set-up fixes the participant's dates at load time.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { TrainerData } from '@/trainer/mivora/TrainerData';

afterEach(() => {
  vi.useRealTimers();
});

it('gives the trainer’s participant the study’s protocol and the start of the app as dates', async () => {
  // The clock is faked before the dynamic import because the module reads the time as it loads;
  // the later move to 9 March must not reach the dates.
  vi.useFakeTimers({ now: Date.UTC(2025, 2, 7) });
  await import('.');
  vi.setSystemTime(Date.UTC(2025, 2, 9));
  const subject = TrainerData.getSingleSubject() as Record<string, any>;
  expect(subject).toMatchObject({ custom10: '1', phase: 10 });
  for (const date of [subject.activationDate, subject.enrollmentDate]) {
    expect(new Date(date).getTime()).toBe(Date.UTC(2025, 2, 7));
  }
});

/*
 * Checks when reminders ring and on which days a diary is offered, using a page clock that the
 * tests move by hand. A replaced Notification class reports what is shown to the list rung, which
 * the tests compare with the expected times. The tests share one device and must run in order:
 * time travel first, then the night to 8 March and its diary, then the end of the 30 days.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Device, openDevice } from './support/device';
import {
  calmDay,
  comeBack,
  completeDiary,
  finishTraining,
  OWN_PASSWORD,
  offered,
  openDiary,
  signIn,
} from './support/patient';

let device: Device;
/**
 * Holds one entry per notification shown, the page's time followed by the text. It outlives a
 * test, so the first one empties it for the second.
 */
const rung: string[] = [];

beforeAll(async () => {
  device = await openDevice();
  const { context, page } = device;
  await context.grantPermissions(['notifications']);
  await context.exposeFunction('noteRing', (ring: string) => rung.push(ring));
  // An init script takes effect only in pages loaded later, so this has to come before
  // finishTraining opens the app.
  await context.addInitScript(() => {
    const page = globalThis as any;
    page.Notification = class extends Notification {
      constructor(title: string, options?: NotificationOptions) {
        super(title, options);
        // Cuts "08:00:03 GMT-0400 …" down to "08:00:03", by the page's clock and time zone.
        const time = new Date().toTimeString().slice(0, 8);
        this.addEventListener('show', () => page.noteRing(`${time} ${options?.body}`));
      }
    };
  });
  // The clocks go forward in the night after the training.
  await finishTraining(page, '2026-03-07T18:00:00-05:00');
});
afterAll(() => device.close());

/** Leaves the device alone until a moment: whatever is due by then happens. */
async function leaveUntil(time: string): Promise<void> {
  const { page } = device;
  // The page's clock keeps running between steps, so the distance is measured from its present
  // time, not from the last one set.
  const now = await page.evaluate(() => Date.now());
  await page.clock.fastForward(Date.parse(time) - now);
}

/** Lets alarms be set: the page's clock must not run ahead of the database, which works in the order of calls. */
async function untilAlarmsAreSet(): Promise<void> {
  const { page } = device;
  await page.clock.runFor(1000);
  await page.evaluate(async () => {
    const { SubjectAlarms } = (globalThis as any).QV.Collection;
    for (let step = 0; step < 20; step++) await SubjectAlarms.fetchCollection();
  });
}

/** An alarm goes off three seconds after its minute; a busy machine may ring a second late. */
const atAbout = (minute: string) =>
  expect.stringMatching(`^${minute}:0[34] It is time for your next action in Corvane$`);

/** Moves the app's clock to a minute of a day in March, as testers do. */
async function travelTo(day: number, hour: string, minute: string): Promise<void> {
  const { page } = device;
  await page.click('#setTimeTravel');
  await page.click(`.flatpickr-day[aria-label="March ${day}, 2026"]`);
  // The picker is confirmed twice: here for the day, below for the time.
  await page.click('.time-travel-picker [value=set]');
  await page.fill('.flatpickr-hour', hour);
  await page.fill('.flatpickr-minute', minute);
  await page.click('.time-travel-picker [value=set]');
  await page.waitForSelector(`#timeTravel :text("03/0${day}/2026")`);
  await untilAlarmsAreSet();
}

it('reminds by the clock of a tester who travels, and by the real one afterwards', async () => {
  const { page } = device;
  await travelTo(8, '07', '59');
  // 90 seconds from 07:59 take in the reminder at 08:00 but end well before 08:15.
  await page.clock.runFor(90_000);
  await expect.poll(() => rung).toEqual([atAbout('08:00')]);
  await travelTo(7, '08', '00');
  await page.clock.runFor(15 * 60_000);
  // splice both counts and empties the list: the quarter of an hour after the second journey added
  // no ring, and the next test starts from none.
  expect(rung.splice(0)).toHaveLength(1);
});

it('offers the next diary from midnight, and reminds of it until it is done', async () => {
  const { page } = device;
  await openDiary(page, 'PRTDIARY');
  await completeDiary(page, calmDay);
  await comeBack(page, '2026-03-07T23:59:50-05:00');
  expect(await offered(page)).toEqual([]);
  // 23:59:50 plus 15 seconds is just past midnight; the diary must appear without a reload or a
  // new sign-in.
  await page.clock.runFor(15_000);
  await page.waitForSelector('#questionnairesList #PRTDIARY');
  await untilAlarmsAreSet();

  // The offset is now -04:00. The clocks skip an hour in this night, so the jump is about four and
  // a half hours, not five and a half.
  await leaveUntil('2026-03-08T05:30:00-04:00');
  await untilAlarmsAreSet();
  await leaveUntil('2026-03-08T07:59:50-04:00');
  // This reaches about 08:00:02, just before the alarm is due at 08:00:03. The two seconds that
  // follow carry the clock past it.
  await page.clock.runFor(12_000);
  expect(rung).toEqual([]);
  await page.clock.runFor(2_000);
  await expect.poll(() => rung).toEqual([atAbout('08:00')]);
  await page.clock.runFor(15 * 60_000);
  await expect.poll(() => rung).toEqual([atAbout('08:00'), atAbout('08:15')]);

  await signIn(page, OWN_PASSWORD);
  await openDiary(page, 'PRTDIARY');
  await completeDiary(page, calmDay);
  // 40 minutes would take in the quarter hours at 08:30 and 08:45; the count stays at two because
  // the diary is done.
  await page.clock.runFor(40 * 60_000);
  expect(rung).toHaveLength(2);
});

it('ends 30 days after the training', async () => {
  // 30 days after 7 March is 6 April. The diary is still offered late that evening, and no longer
  // two hours later, on the 7th.
  await comeBack(device.page, '2026-04-06T23:00:00-04:00');
  expect(await offered(device.page)).toEqual(['PRTDIARY']);
  await comeBack(device.page, '2026-04-07T01:00:00-04:00');
  expect(await offered(device.page)).toEqual([]);
});

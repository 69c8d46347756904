/*
 * Checks how the app tells an accidental double tap from quick but deliberate taps. The taps go to
 * the browser through the DevTools protocol with timestamps of their own, so the gap between two
 * of them is fixed even when the machine is slow. Each test gets a new device, and its session for
 * input is shared by the helpers.
 */
import type { CDPSession, Page } from 'playwright-core';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { APP, type Device, openDevice } from './support/device';
import { currentScreen, firstSignIn, openDiary, setUp } from './support/patient';
import { arriveAt, practiseUntil, showWholeTraining } from './support/training';

let device: Device;
let input: CDPSession;
beforeEach(async () => {
  device = await openDevice();
  input = await device.context.newCDPSession(device.page);
});
afterEach(() => device.close());

/** Where, when (in seconds) and, as a mouse counts its double clicks, the position in the series. */
type Tap = (place: { x: number; y: number }, timestamp: number, clickCount?: number) => Promise<void>;

/**
 * The end of a touch carries an empty list of points, since no finger is left on the screen.
 */
const finger: Tap = async (place, timestamp) => {
  await input.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [place], timestamp });
  await input.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp });
};

/**
 * A browser reports a double click when the second press has a clickCount of 2, so the caller has
 * to pass it.
 */
const mouse: Tap = async (place, timestamp, clickCount = 1) => {
  const button = { ...place, timestamp, clickCount, button: 'left' } as const;
  await input.send('Input.dispatchMouseEvent', { type: 'mousePressed', ...button });
  await input.send('Input.dispatchMouseEvent', { type: 'mouseReleased', ...button });
};

async function middleOf(page: Page, selector: string) {
  const { x, y, width, height } = (await page.locator(selector).boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/**
 * The protocol counts in seconds, while Date counts in milliseconds.
 */
const now = () => Date.now() / 1000;

/** Taps a button twice, 400 ms apart by the taps' own clock, however long the next screen takes to come. */
async function tapTwice(tap: Tap, selector: string, arrival: () => Promise<unknown>): Promise<void> {
  const place = await middleOf(device.page, selector);
  const time = now();
  await tap(place, time);
  await arrival();
  // A few pixels off, as a real second tap would be. It is sent after the next screen has come,
  // yet stamped 0.4 seconds after the first.
  await tap({ x: place.x + 8, y: place.y - 5 }, time + 0.4, 2);
  // Gives a wrongly accepted second tap time to show its effect before the caller looks.
  await device.page.waitForTimeout(500);
}

it.each([
  ['finger', finger],
  ['mouse', mouse],
])('a double tap by %s opens one screen, and quick taps in different places all count', async (_by, tap) => {
  const { page } = device;
  const title = (text: string) => page.waitForSelector(`.page-title:text-is("${text}")`);
  await page.goto(APP);
  await title('Welcome');
  await page.click('#submit');
  await title('END USER LICENSE');
  await tapTwice(tap, '#submit', () => title('Privacy Policy'));
  expect(await page.textContent('.page-title')).toBe('Privacy Policy');

  await setUp(page);
  await firstSignIn(page);
  await openDiary(page, 'HHTrainingModule');
  await tapTwice(tap, '#nextItem', () => arriveAt(page, '020'));
  expect(await currentScreen(page)).toBe('HHTrainingModule_020');
  await tapTwice(tap, '#nextItem', () => arriveAt(page, '030'));
  expect(await currentScreen(page)).toBe('HHTrainingModule_030');

  // Three taps within 0.3 seconds: Next, a choice, and Next again. The last one hits the same spot
  // as the first but has to count, because a tap elsewhere came between them.
  const next = await middleOf(page, '#nextItem');
  const time = now();
  await tap(next, time);
  await arriveAt(page, '040_CRB');
  await tap(await middleOf(page, 'section.screen .choice >> nth=0'), time + 0.15);
  await page.waitForSelector('#nextItem:enabled');
  await tap(next, time + 0.3);
  await page.waitForSelector('section.screen:not(.HHTrainingModule_040_CRB)');
});

it('a double tap on a box opens its picker and changes nothing in it', async () => {
  const { page } = device;
  await setUp(page);
  await firstSignIn(page);
  await showWholeTraining(page);
  await openDiary(page, 'HHTrainingModule');
  await practiseUntil(page, '110_DS');
  const chosen = () => page.textContent('.wheel [aria-selected=true]');
  let opened: string | null = null;
  // The value is read as soon as the picker is open and before the second tap, which lands on
  // whatever the picker has put in that place.
  await tapTwice(finger, 'section.screen .picker-box', async () => {
    opened = await chosen();
  });
  expect(await chosen()).toBe(opened);
});

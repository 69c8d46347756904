/*
 * Takes the training's list of entries through adding, editing and deleting, with every kind of
 * step also broken off halfway. One device serves the whole test, and each step starts from the
 * list the last one left, so their order can't be changed. LOOP2 is the list, LOOP3 and LOOP4 ask
 * for time and value, and LOOP5 confirms a deletion. The back end's form shows at the end what was
 * really kept.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Device, openDevice } from './support/device';
import { completeDiary, firstSignIn, openDiary, setUp } from './support/patient';
import {
  arriveAt,
  day,
  go,
  pickDay,
  pickTime,
  practiseUntil,
  rows,
  showWholeTraining,
} from './support/training';

let device: Device;
beforeAll(async () => {
  device = await openDevice();
  await setUp(device.page);
  await firstSignIn(device.page);
  await showWholeTraining(device.page);
});
afterAll(() => device.close());

/**
 * Leaves out the rows marked as historical background, so that a selection lands on an entry of
 * this session.
 */
const live = '.genericDataRowClass:not(.loopingHistoricalBackground)';

async function press(name: 'Add' | 'Edit' | 'Delete', screen: string): Promise<void> {
  await device.page.click(`#${name}_Button`);
  await arriveAt(device.page, screen);
}

const chosen = () => device.page.locator('.choice input:checked').count();

async function enterTime(time: string): Promise<void> {
  await pickDay(device.page, 1);
  await pickTime(device.page, time);
  await go(device.page, '#nextItem', '180_LOOP4');
}

async function enterValue(value: string): Promise<void> {
  await device.page.click(`.choice:has-text("${value}")`);
  await go(device.page, '#nextItem', '180_LOOP2');
}

/**
 * The checks on the way make sure that a new entry starts blank, with nothing left over from the
 * one before or from one that was abandoned.
 */
async function add(time: string, value: string): Promise<void> {
  await press('Add', '180_LOOP3');
  expect(await device.page.inputValue('.date-input')).toBe('');
  await enterTime(time);
  expect(await chosen()).toBe(0);
  await enterValue(value);
}

/** What follows the date in each row. */
const shown = async () => (await rows(device.page)).map((row) => row.replace(/\d+-\w+-\d+ /, ''));

/** How much of its last row the list shows: half a line of text says that there is more below. */
const cutRow = () =>
  device.page.$eval(
    '.dataContent',
    (list) => (list.clientHeight / list.querySelector<HTMLElement>('.genericDataRowClass')!.offsetHeight) % 1,
  );

/**
 * Matches any part of a row's text, so the text has to fit a single live row.
 */
const select = (text: string) => device.page.click(`${live}:has-text("${text}")`);

it('keeps a list of entries through every way to add, change and delete them', async () => {
  const { page, service } = device;
  await openDiary(page, 'HHTrainingModule');
  await practiseUntil(page, '180_LOOP2');
  expect(await shown()).toEqual(['(11:00 AM 100)', '(11:00 AM 200)']);
  // With nothing added yet, Next brings up a message, and the list is still there once it is
  // closed.
  await page.click('#nextItem');
  await page.click('#modal #ok');

  await press('Add', '180_LOOP3');
  await enterTime('07:00');
  // Going back from the value keeps the time that was entered, but going back as far as the list
  // drops the unfinished entry: there are still two rows.
  await go(page, '#prevItem', '180_LOOP3');
  expect(await page.inputValue('.time-input')).toBe('07:00');
  await go(page, '#prevItem', '180_LOOP2');
  expect(await shown()).toHaveLength(2);

  for (const [time, value] of [
    ['09:30', '300'],
    ['23:15', '200'],
    ['11:00', '400'],
    ['12:00', '100'],
    ['13:00', '100'],
  ]) {
    await add(time, value);
  }
  // Newest first, and for equal times the higher value first: 11:00 AM with 400 stands above 11:00
  // AM with 200. The entries were added in a different order.
  const sorted = ['(11:00 AM 100)', '11:15 PM 200', '1:00 PM 100', '12:00 PM 100', '11:00 AM 400'];
  const full = [...sorted, '(11:00 AM 200)', '9:30 AM 300'];
  expect(await shown()).toEqual(full);
  // A list 220 pixels high with rows of 40 would show 5.5 rows, which leaves 0.5.
  expect(await cutRow()).toBeCloseTo(0.5, 1);
  // With seven rows, Add leads to another screen than the one for a new time, and Next returns to
  // the list.
  await press('Add', '180_LOOP6');
  await go(page, '#nextItem', '180_LOOP2');

  await select('12:00 PM');
  await press('Edit', '180_LOOP3');
  expect(await page.inputValue('.time-input')).toBe('12:00');
  await enterTime('12:30');
  // A changed time counts only once the value is confirmed too; going back leaves 12:00 in the
  // list.
  await go(page, '#prevItem', '180_LOOP3');
  await go(page, '#prevItem', '180_LOOP2');
  expect(await shown()).toEqual(full);
  await select('12:00 PM');
  await press('Edit', '180_LOOP3');
  await enterTime('08:00');
  // Editing starts with the old value ticked, unlike adding.
  expect(await page.isChecked('.choice:has-text("100") input')).toBe(true);
  await enterValue('200');
  // From 12:00 to 8:00 the entry becomes the oldest and moves to the end.
  expect((await shown()).at(-1)).toBe('8:00 AM 200');

  await select('9:30 AM');
  await press('Delete', '180_LOOP5');
  expect(await page.textContent('.question-text')).toContain('9:30 AM');
  // Even with the deletion confirmed, going back instead of on keeps the row.
  await page.click('.choice >> nth=0');
  await go(page, '#prevItem', '180_LOOP2');
  expect(await shown()).toHaveLength(7);
  await select('1:00 PM');
  await press('Delete', '180_LOOP5');
  // The answer given for the other row isn't carried over to this one.
  expect(await chosen()).toBe(0);
  await go(page, '#prevItem', '180_LOOP2');
  // The second choice keeps the entry, so seven rows remain; the first removes it and leaves six.
  for (const [answer, left] of [
    [1, 7],
    [0, 6],
  ]) {
    await select('9:30 AM');
    await press('Delete', '180_LOOP5');
    await page.click(`.choice >> nth=${answer}`);
    await go(page, '#nextItem', '180_LOOP2');
    expect(await shown()).toHaveLength(left);
  }

  await go(page, '#nextItem', '190');
  await completeDiary(page);
  await expect.poll(async () => (await service.received()).forms.length).toBe(1);
  const { answers } = (await service.received()).forms[0];
  const own = answers.filter(({ OQ_Alias }: any) => /^HH/.test(OQ_Alias));
  // For example, item(1, 3) gives HH_Looping_1.1.HHTrainingModule_180_LOOP3_q1.
  const item = (repeat: number, screen: number) =>
    `HH_Looping_1.${repeat}.HHTrainingModule_180_LOOP${screen}_q1`;
  // Repeats follow the order of adding, not of the list, and close up after a deletion: 9:30 was
  // added first and is gone, so 23:15 is number 1. The edited entry keeps its place as number 3.
  // Values arrive as codes, 200 as 2. The exact comparison also shows that neither the deleted
  // entry nor the two rows in brackets are sent.
  expect(Object.fromEntries(own.map(({ OQ_Alias, response }: any) => [OQ_Alias, response]))).toEqual({
    'HHTrainingModule.0.TRNCNF1B': '1',
    [item(1, 3)]: `${day(1)}T23:15:00`,
    [item(1, 4)]: '2',
    [item(2, 3)]: `${day(1)}T11:00:00`,
    [item(2, 4)]: '4',
    [item(3, 3)]: `${day(1)}T08:00:00`,
    [item(3, 4)]: '2',
    [item(4, 3)]: `${day(1)}T13:00:00`,
    [item(4, 4)]: '1',
  });
  expect(device.errors.filter((error) => /Ruvex|Error/.test(error))).toEqual([]);
});

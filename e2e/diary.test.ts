/*
 * Follows one participant on one device from set-up through training to a finished diary, then
 * checks what reached the back end. The steps build on each other: the diary is offered once the
 * training is complete, and the list is empty after both.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Device, openDevice } from './support/device';
import { calmDay, completeDiary, firstSignIn, openDiary, setUp, training } from './support/patient';

let device: Device;
beforeAll(async () => {
  device = await openDevice();
});
afterAll(() => device.close());

const offered = () => device.page.$$eval('#questionnairesList > *', (items) => items.map((item) => item.id));

it('leads from an empty device through training and diary, which the back end then has', async () => {
  const { page, service } = device;
  await setUp(page);
  await firstSignIn(page);
  await page.waitForSelector('#HHTrainingModule');
  expect(await offered()).toEqual(['HHTrainingModule']);

  await openDiary(page, 'HHTrainingModule');
  expect(await completeDiary(page, training)).toHaveLength(8);
  await page.waitForSelector('#questionnairesList #PRTDIARY');
  expect(await offered()).toEqual(['PRTDIARY']);

  await openDiary(page, 'PRTDIARY');
  const seen = await completeDiary(page, calmDay);
  // The answers of a calm day lead past this screen.
  expect(seen).not.toContain('PRTDIARY190');
  await page.waitForSelector('#no-diaries:not([hidden])');
  expect(await offered()).toEqual([]);

  // Forms may arrive after the screen has moved on, hence the polling. The training comes first,
  // the diary second.
  await expect.poll(async () => (await service.received()).forms.length).toBe(2);
  const [, diary] = (await service.received()).forms;
  const items = diary.answers.map(({ OQ_Alias, response }: any) => [OQ_Alias, response]);
  expect(Object.fromEntries(items)).toMatchObject({
    'PRTDIARY.0.STNOSE1L': '0',
    'PRTDIARY.0.TEMPRT1N': '98.4',
    'PRTDIARY.0.OXYGEN1N': '98',
    'PRTDIARY.0.WRSCND1B': '0',
  });
  // The whole degrees have a box of their own on the screen, but the form carries just the joined
  // value, such as 98.4.
  expect(diary.answers.map(({ IT }: any) => IT)).not.toContain('TEMPRT1N_left');
});

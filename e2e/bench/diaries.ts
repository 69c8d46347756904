import { openDevice } from '../support/device';
import { completeDiary, firstSignIn, openDiary, setUp, training } from '../support/patient';
import { bundle } from './page';

const STORED = 300;
const TIMED = 5;

/** Times the step to the next screen, with no form stored on the device yet and with hundreds. */
export async function benchDiaries(): Promise<{ first: number[]; last: number[] }> {
  const { page, service, close } = await openDevice();
  try {
    await setUp(page);
    await firstSignIn(page);
    await openDiary(page, 'HHTrainingModule');
    await completeDiary(page, training);
    await service.control({ away: true });
    // The daily diary as often as the measurement wants it.
    await page.evaluate('Tev.defeatSchedules = true');
    await page.evaluate(await bundle('diary.page.ts'));
    const run = (count: number): Promise<number[]> => page.evaluate(`fillInDiaries(${count})`);
    const first = await run(TIMED);
    await run(STORED - 2 * TIMED);
    return { first, last: await run(TIMED) };
  } finally {
    await close();
  }
}

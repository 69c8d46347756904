import { openDevice } from '../support/device';
import { completeDiary, firstSignIn, openDiary, setUp, training } from '../support/patient';
import { bundle } from './page';

const STORED = 300;
const TIMED = 5;

/** The test tool's hidden buttons; the bench starts its recording in mid-app. */
const press = (button: string): string =>
  `QV.StudyDesign.dittoscopeConfig.forceRecStartView = false;
  document.querySelector('#DITTOSCOPE_${button}_RECORDING').click();`;

/** Times the step to the next screen: with no form stored yet, while it is recorded, and with hundreds of forms. */
export async function benchDiaries(): Promise<Record<'first' | 'recorded' | 'last', number[]>> {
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
    await page.evaluate(press('START'));
    const recorded = await run(TIMED);
    await page.evaluate(press('STOP') + press('DISCARD'));
    await run(STORED - 3 * TIMED);
    return { first, recorded, last: await run(TIMED) };
  } finally {
    await close();
  }
}

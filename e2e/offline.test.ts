import { expect, it } from 'vitest';
import { openDevice } from './support/device';
import { firstSignIn, OWN_PASSWORD, openDiary, setUp, signIn } from './support/patient';

it('starts and opens a diary though nothing answers any more', async () => {
  const { page, service, close } = await openDevice({ serviceWorkers: 'allow' });
  try {
    await setUp(page);
    await firstSignIn(page);
    await page.evaluate(() => navigator.serviceWorker.ready);
    service.stop();
    await page.reload();
    await signIn(page, OWN_PASSWORD);
    await openDiary(page, 'HHTrainingModule');
    expect(await page.textContent('section.screen')).toContain('training');
  } finally {
    await close();
  }
});

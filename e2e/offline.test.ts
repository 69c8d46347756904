import { expect, it } from 'vitest';
import { openDevice } from './support/device';
import { firstSignIn, OWN_PASSWORD, openDiary, setUp, signIn, speak } from './support/patient';

it("starts and opens a diary, in the participant's language, though nothing answers any more", async () => {
  const { page, service, close } = await openDevice({ serviceWorkers: 'allow' });
  try {
    await setUp(page);
    await firstSignIn(page);
    await page.evaluate(() => navigator.serviceWorker.ready);
    await speak(page, 'de-DE');
    service.stop();
    await page.reload();
    await signIn(page, OWN_PASSWORD);
    await openDiary(page, 'HHTrainingModule');
    expect(await page.textContent('section.screen')).toContain('Übung');
  } finally {
    await close();
  }
});

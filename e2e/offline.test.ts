/*
 * Checks that the app starts, and mostly also that a diary opens, when the service is gone, when
 * foreign content answers in its place, or when stored copies have been spoiled. Each test opens
 * its own device and closes it in a finally block, so a failed check leaves no browser running.
 * openDevice blocks service workers unless told otherwise, so the tests that depend on stored
 * copies pass 'allow'. Stopping the service before a reload is what shows that the device can
 * manage alone.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { APP, type Device, openDevice } from './support/device';
import { firstSignIn, OWN_PASSWORD, openDiary, setUp, signIn, speak } from './support/patient';

async function enterInGerman(page: Page): Promise<void> {
  await setUp(page);
  await firstSignIn(page);
  await speak(page, 'de-DE');
}

async function expectGermanDiaryOffline({ page, service }: Device): Promise<void> {
  // From here on the reload, the sign-in and the diary have to work from what the device holds.
  service.stop();
  await page.reload();
  await signIn(page, OWN_PASSWORD);
  await openDiary(page, 'HHTrainingModule');
  // A German word on the screen shows that the texts of the chosen language were stored too, not
  // just the program.
  expect(await page.textContent('section.screen')).toContain('Übung');
}

it("starts and opens a diary, in the participant's language, though nothing answers any more", async () => {
  const device = await openDevice({ serviceWorkers: 'allow' });
  const { page } = device;
  try {
    await enterInGerman(page);
    // ready resolves once a worker is active. Stopping the service earlier could catch it before
    // it had stored its copies.
    await page.evaluate(() => navigator.serviceWorker.ready);
    await expectGermanDiaryOffline(device);
  } finally {
    await device.close();
  }
});

it("lets a participant in though a network's own page comes in place of her language's texts", async () => {
  const { page, close } = await openDevice();
  try {
    await enterInGerman(page);
    // Answers with status 200 and a page instead of JSON, so a check of the status alone wouldn't
    // notice. Service workers are blocked on this device, so the request comes from the page
    // itself.
    await page.route('**/languages-*.json', (route) => route.fulfill({ body: '<!DOCTYPE html>' }));
    await page.reload();
    await signIn(page, OWN_PASSWORD);
    await openDiary(page, 'HHTrainingModule');
  } finally {
    await close();
  }
});

it("starts though the app's files are altered on the way", async () => {
  const { page, context, service, close } = await openDevice({ serviceWorkers: 'allow' });
  try {
    await context.route(/\.(js|css)$/, async (route) => {
      const { pathname } = new URL(route.request().url());
      // route.fetch goes out from the test process, where the browser's rule that leads port 3000
      // to this service doesn't apply. The path is therefore put onto the service's real address.
      const response = await route.fetch({ url: new URL(pathname, service.url).href });
      // A block comment is valid in both JS and CSS, so the bytes change while the behaviour stays
      // the same.
      await route.fulfill({ response, body: `${await response.text()}\n/* checked */` });
    });
    await setUp(page);
    await page.reload();
    await firstSignIn(page);
  } finally {
    await close();
  }
});

it.each(['text/html', 'text/plain'])(
  "recovers from %s that was stored in place of the app's files",
  async (type) => {
    const { page, service, close } = await openDevice({ serviceWorkers: 'allow' });
    try {
      await setUp(page);
      await firstSignIn(page);
      await page.evaluate(async (type) => {
        await navigator.serviceWorker.ready;
        const cache = await caches.open('app');
        for (const { url } of await cache.keys()) {
          const portal = new Response('<!DOCTYPE html>', { headers: { 'Content-Type': type } });
          // Only the entries under /assets/ are overwritten; the other entries in the cache stay
          // as they were.
          if (url.includes('/assets/')) await cache.put(url, portal);
        }
      }, type);
      await page.reload();
      await signIn(page, OWN_PASSWORD);
      // The reload before this ran with the service still up. The next one has no service, so it
      // works only if the spoiled copies have been replaced.
      service.stop();
      await page.reload();
      await signIn(page, OWN_PASSWORD);
    } finally {
      await close();
    }
  },
);

it.each(['index-*.js', 'languages-*.json'])(
  'an update during which something else came as %s is made good at a later start',
  async (file) => {
    const device = await openDevice({ serviceWorkers: 'allow' });
    const { page, context } = device;
    try {
      await enterInGerman(page);
      await page.evaluate(async () => {
        await navigator.serviceWorker.ready;
        const cache = await caches.open('app');
        for (const request of await cache.keys()) {
          // With the stored assets gone, the next start has to fetch them again, as it would for
          // an update.
          if (request.url.includes('/assets/')) await cache.delete(request);
        }
      });
      await context.route(`**/${file}`, (route) =>
        route.fulfill({ body: 'Welcome to our network', contentType: 'text/plain' }),
      );
      await page.reload();
      // The false answer lasts for one start only. The second reload gets the real file, and the
      // offline check then shows that the store was completed.
      await context.unroute(`**/${file}`);
      await page.reload();
      await signIn(page, OWN_PASSWORD);
      await expectGermanDiaryOffline(device);
    } finally {
      await device.close();
    }
  },
);

it('logs that no copy could be stored', async () => {
  const { page, context, close } = await openDevice({ serviceWorkers: 'allow' });
  try {
    await context.route('**/languages-*.json', (route) => route.fulfill({ status: 404 }));
    // Listening starts before goto, because the warning may come while the page is still loading.
    const logged = page.waitForEvent('console', (message) => message.text().includes('not stored'));
    await page.goto(APP);
    expect((await logged).type()).toBe('warning');
  } finally {
    await close();
  }
});

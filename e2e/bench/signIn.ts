import { build } from 'vite';
import { type Device, openDevice } from '../support/device';
import { DIST } from '../support/dist';
import { setUp } from '../support/patient';

const ROUNDS = 15;

/** milliseconds from navigation to the sign-in screen */
interface SignIn {
  warm: number;
  /** In a browser that has no copy of the app. */
  cold: number;
}

const median = (values: number[]): number => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** Notes when the sign-in screen is there. */
const watch = (): void => {
  new MutationObserver((_changes, observer) => {
    if (!document.querySelector('#login-view #password')) return;
    observer.disconnect();
    requestAnimationFrame(() => performance.mark('sign-in'));
  }).observe(document, { childList: true, subtree: true });
};

async function prepare(languages?: string): Promise<Device> {
  if (languages) process.env.LANGUAGES = languages;
  await build({ logLevel: 'warn', build: { outDir: `${DIST}/${languages ?? 'all'}`, emptyOutDir: true } });
  delete process.env.LANGUAGES;
  const device = await openDevice({}, `${DIST}/${languages ?? 'all'}`);
  await setUp(device.page);
  await device.page.addInitScript(watch);
  return device;
}

async function time({ page }: Device): Promise<number> {
  // What the last start has left to do would count for this one.
  await page.waitForLoadState('networkidle');
  await page.reload({ waitUntil: 'commit' });
  await page.waitForFunction(() => performance.getEntriesByName('sign-in').length > 0);
  return page.evaluate(() => performance.getEntriesByName('sign-in')[0].startTime);
}

/** The app with English alone and with all languages, in turn, so that both meet the same load of the machine. */
export async function benchSignIn(): Promise<{ english: SignIn; all: SignIn }> {
  const devices = [await prepare('en-US'), await prepare()];
  const times = devices.map(() => ({ warm: [] as number[], cold: [] as number[] }));
  try {
    for (let round = 0; round < ROUNDS; round++) {
      for (const [index, device] of devices.entries()) {
        times[index].warm.push(await time(device));
        const session = await device.context.newCDPSession(device.page);
        await session.send('Network.clearBrowserCache');
        await session.detach();
        times[index].cold.push(await time(device));
      }
    }
  } finally {
    for (const device of devices) await device.close();
  }
  const [english, all] = times.map(({ warm, cold }) => ({ warm: median(warm), cold: median(cold) }));
  return { english, all };
}

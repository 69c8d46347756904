import { build } from 'vite';
import { readBundles, registrationScript } from '../../build/languageBundles';
import { standInBundles } from '../../build/standInBundles';
import { openDevice } from '../support/device';
import { DIST } from '../support/dist';
import { setUp } from '../support/patient';

const LANGUAGES = 90;
const ROUNDS = 9;

const median = (values: number[]): number => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** The registration of the stand-in languages as a script for a registry of its own, which gives its duration. */
function registration(): string {
  const script = registrationScript(standInBundles(readBundles(process.cwd()), LANGUAGES));
  const calls = script.replace(/^import .*$/m, 'const strings = new QV.strings.constructor();');
  return `{ const start = performance.now(); ${calls}; performance.now() - start; }`;
}

/** Notes when the sign-in screen is there. */
const watch = (): void => {
  new MutationObserver((_changes, observer) => {
    if (!document.querySelector('#login-view #password')) return;
    observer.disconnect();
    requestAnimationFrame(() => performance.mark('sign-in'));
  }).observe(document, { childList: true, subtree: true });
};

/** From navigation to the sign-in screen with ninety languages, and what registering those takes of it. */
export async function benchSignIn(): Promise<{ signIn: number; languages: number }> {
  process.env.STAND_IN_LANGUAGES = String(LANGUAGES);
  await build({ logLevel: 'warn', build: { outDir: DIST, emptyOutDir: true } });
  delete process.env.STAND_IN_LANGUAGES;
  const { page, close } = await openDevice();
  try {
    await setUp(page);
    await page.addInitScript(watch);
    const script = registration();
    const signIn: number[] = [];
    const languages: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      await page.reload({ waitUntil: 'commit' });
      await page.waitForFunction(() => performance.getEntriesByName('sign-in').length > 0);
      signIn.push(await page.evaluate(() => performance.getEntriesByName('sign-in')[0].startTime));
      languages.push(await page.evaluate(script));
    }
    return { signIn: median(signIn), languages: median(languages) };
  } finally {
    await close();
  }
}

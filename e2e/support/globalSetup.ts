import { build } from 'vite';
import { ensureChromium } from './chromium';
import { DIST } from './dist';

/** The browser tests run the app as it is shipped. */
export default async function prepare(): Promise<void> {
  ensureChromium();
  // The tests lead this port to the back end of each device.
  process.env.PORT = '3000';
  await build({ logLevel: 'warn', build: { outDir: DIST, emptyOutDir: true } });
}

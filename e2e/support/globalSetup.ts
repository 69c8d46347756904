import { build } from 'vite';
import { ensureChromium } from './chromium';
import { DIST } from './dist';

/** The browser tests run the app as it is shipped. */
export default async function prepare(): Promise<void> {
  ensureChromium();
  await build({ logLevel: 'warn', build: { outDir: DIST, emptyOutDir: true } });
}

import { build } from 'vite';
import { ensureChromium } from './chromium';

/** The browser tests run the app as it is shipped. */
export default async function prepare(): Promise<void> {
  ensureChromium();
  await build({ logLevel: 'warn' });
}

/*
 * Serves a bundled page from a local server, opens it in Chromium and returns the timings that the
 * page measures. The page has to come over http, as IndexedDB needs a proper origin.
 */
import { createServer as createPageServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { chromium } from 'playwright-core';
import { findChromium } from '../support/chromium';
import { bundle } from './page';
import type { Timing } from './store.page';

/** Times the indexed-database store against a well-known library, on the same work in one browser run. */
export async function benchStore(): Promise<Timing[]> {
  // A closing script tag inside the bundle would end the element early; in a JavaScript string the
  // escaped form means the same.
  const page = `<!doctype html><title>Store</title><script>${(await bundle('store.page.ts')).replaceAll('</script', '<\\/script')}</script>`;
  const server = createPageServer((_request, response) => {
    response.setHeader('Content-Type', 'text/html').end(page);
  });
  // Port 0 lets the system pick a free one.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const tab = await browser.newPage();
    await tab.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
    return await tab.evaluate(() => (globalThis as any).benchStore());
  } finally {
    await browser.close();
    server.close();
  }
}

import { type BrowserContext, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { startService } from '../../server/testService';
import { findChromium } from './chromium';
import { DIST } from './dist';

/** The address under which the app and all its environments are reached; each device has a service of its own. */
export const APP = 'http://localhost:3000/';

const QUIET = ['--disable-background-networking', '--disable-component-update', '--disable-sync'];

export interface Device {
  page: Page;
  context: BrowserContext;
  service: Awaited<ReturnType<typeof startService>>;
  /** What the page has logged as an error. */
  errors: string[];
  close(): Promise<void>;
}

/** A phone with an empty browser profile, and a back end that it alone talks to. */
export async function openDevice(options: BrowserContextOptions = {}, root = DIST): Promise<Device> {
  const service = await startService({ root });
  const port = new URL(service.url).port;
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: [...QUIET, `--host-resolver-rules=MAP *:3000 127.0.0.1:${port}`],
  });
  const context = await browser.newContext({
    viewport: { width: 360, height: 640 },
    locale: 'en-US',
    timezoneId: 'America/New_York',
    serviceWorkers: 'block',
    hasTouch: true,
    ...options,
  });
  const page = await context.newPage();
  const errors: string[] = [];
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });
  page.on('pageerror', (error) => errors.push(String(error)));
  return {
    page,
    context,
    service,
    errors,
    async close() {
      await browser.close();
      service.stop();
    },
  };
}

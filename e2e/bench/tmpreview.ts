/*
 * Bundles the review screen benchmark, serves it to a Chromium found on the path and prints what
 * it measured as JSON. It starts as soon as the module is loaded, and the results come from the
 * global function that the bundled page sets up.
 */
import { execFileSync } from 'node:child_process';
import { createServer as createPageServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { build } from 'vite';


const root = fileURLToPath(new URL('../..', import.meta.url));

/**
 * Builds in memory, without writing to disk or reading the project's configuration. The iife
 * format lets the result run in a plain script tag.
 */
async function bundle(): Promise<string> {
  const built = await build({
    root,
    configFile: false,
    logLevel: 'warn',
    resolve: { alias: { '@': `${root}src` } },
    build: {
      write: false,
      lib: { entry: `${root}e2e/bench/tmpreview.page.ts`, formats: ['iife'], name: 'bench' },
    },
  });
  const [{ output }] = built as Array<{ output: Array<{ code: string }> }>;
  return output[0].code;
}

/** Times the indexed-database store against a well-known library, on the same work in one browser run. */
export async function benchStore(): Promise<Timing[]> {
  const page = `<!doctype html><title>Store</title><script>${(await bundle()).replaceAll('</script', '<\\/script')}</script>`;
  const server = createPageServer((_request, response) => {
    response.setHeader('Content-Type', 'text/html').end(page);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  // Throws before a browser starts if there is no such command.
  const executablePath = execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim();
  const browser = await chromium.launch({ executablePath });
  try {
    const tab = await browser.newPage();
    await tab.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
    return await tab.evaluate(() => (globalThis as any).bench());
  } finally {
    // Closes the browser first, so that none of its connections keeps the server open.
    await browser.close();
    server.close();
  }
}
benchStore().then(r=>console.log(JSON.stringify(r)))

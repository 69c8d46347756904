import { expect, it, vi } from 'vitest';

const APP = '<link href="/assets/a.css" /><div id="application"></div>';

/** The one cache, as far as the worker uses it. */
const files = new Map<string, Response>();
const cache = {
  keys: async () => [...files.keys()].map((path) => ({ url: `http://localhost${path}` })),
  addAll: async (paths: string[]) => {
    for (const path of paths) files.set(path, new Response(path));
  },
  put: async (path: string, response: Response) => void files.set(path, response),
  delete: async (path: string) => files.delete(path),
};

it("keeps the app when a network's own sign-in page answers in its place", async () => {
  const listeners: Record<string, (event: object) => void> = {};
  vi.stubGlobal('addEventListener', (type: string, listener: () => void) => {
    listeners[type] = listener;
  });
  vi.stubGlobal('skipWaiting', async () => {});
  vi.stubGlobal('caches', {
    open: async () => cache,
    match: async (path: string) => files.get(path)?.clone(),
  });
  await import('./serviceWorker');
  const run = (type: string, event: object = {}): Promise<any> =>
    new Promise((resolve) => listeners[type]({ ...event, waitUntil: resolve, respondWith: resolve }));

  vi.stubGlobal('fetch', async () => new Response(APP));
  await run('install');
  vi.stubGlobal(
    'fetch',
    async () => new Response('<link href="/portal.css" /><h1>Welcome to our network</h1>'),
  );
  const request = { method: 'GET', url: `${location.origin}/` };
  expect(await (await run('fetch', { request })).text()).toBe(APP);
  expect([...files.keys()].sort()).toEqual(['/', '/assets/a.css']);
});

/*
 * Keeps the last complete copy of the app in the browser, so that it starts without a connection. It touches the
 * app's own files only, never what goes to the back end.
 */

interface WorkerEvent extends Event {
  readonly request: Request;
  respondWith(response: Promise<Response>): void;
  waitUntil(work: Promise<unknown>): void;
}

interface Worker {
  readonly location: Location;
  readonly clients: { claim(): Promise<void> };
  skipWaiting(): Promise<void>;
  addEventListener(type: 'install' | 'activate' | 'fetch', listener: (event: WorkerEvent) => void): void;
}

const worker = globalThis as unknown as Worker;
const CACHE = 'app';
const PAGE = '/';
/** A start doesn't wait longer than this for a newer copy. */
const PATIENCE = 4000;

/** The page's own scripts, styles and pictures. */
const filesOf = (page: string): string[] =>
  [...page.matchAll(/(?:src|href)="(\/[^"]+)"/g)].map(([, path]) => path);

/** Takes over the newest copy of the app. The page comes last: a stored page always has all its files. */
async function update(): Promise<void> {
  const response = await fetch(PAGE, { cache: 'no-cache' });
  const page = await response.clone().text();
  // A network's own sign-in page answers any request with success.
  if (!response.ok || !page.includes('id="application"')) {
    throw new Error(`The app's page can't be read: ${response.status}`);
  }
  const cache = await caches.open(CACHE);
  const files = filesOf(page);
  const stored = (await cache.keys()).map(({ url }) => new URL(url).pathname);
  await cache.addAll(files.filter((path) => !stored.includes(path)));
  await cache.put(PAGE, response);
  const outdated = stored.filter((path) => path !== PAGE && !files.includes(path));
  await Promise.all(outdated.map((path) => cache.delete(path)));
}

async function openPage(): Promise<Response> {
  const newest = update().catch(() => {});
  await Promise.race([newest, new Promise((resolve) => setTimeout(resolve, PATIENCE))]);
  return (await caches.match(PAGE)) ?? fetch(PAGE);
}

const openFile = async (request: Request): Promise<Response> =>
  (await caches.match(request)) ?? fetch(request);

worker.addEventListener('install', (event) => {
  event.waitUntil(update().then(() => worker.skipWaiting()));
});

worker.addEventListener('activate', (event) => {
  event.waitUntil(worker.clients.claim());
});

worker.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  if (event.request.method !== 'GET' || origin !== worker.location.origin) return;
  if (pathname === PAGE) event.respondWith(openPage());
  else if (pathname.startsWith('/assets/')) event.respondWith(openFile(event.request));
});

export {};

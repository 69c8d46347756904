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
/** Enough for a slow line. Browsers stop a worker's work after five minutes. */
const LONGEST_UPDATE = 4 * 60_000;

interface AppFile {
  path: string;
  /** The hash of its content. A picture has none. */
  integrity?: string;
}

/** The page's own scripts, styles and pictures. */
const filesOf = (page: string): AppFile[] =>
  [...page.matchAll(/(?:src|href)="(\/[^"]+)"(?: data-integrity="([^"]+)")?/g)].map(
    ([, path, integrity]) => ({ path, integrity }),
  );

/**
 * A network's own sign-in page answers any request with success. This tells it where there is no hash to go by; what
 * servers call the app's files says nothing more.
 */
const isGenuine = (response: Response): boolean =>
  response.ok && !/html/i.test(response.headers.get('Content-Type') ?? '');

async function storedFile(path: string): Promise<Response | undefined> {
  const response = await caches.match(path);
  return response && isGenuine(response) ? response : undefined;
}

/** Whether the stored file is the one that was built: an earlier worker may have taken anything for it. */
async function isStored({ path, integrity }: AppFile): Promise<boolean> {
  const response = await storedFile(path);
  if (!response || !integrity) return response !== undefined;
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-384', await response.arrayBuffer()));
  return integrity === `sha384-${btoa(String.fromCharCode(...digest))}`;
}

/** Asks the server even where the browser remembers an answer, which may be a wrong one. */
const fetchNewest = (file: string | Request, options?: RequestInit): Promise<Response> =>
  fetch(file, { ...options, cache: 'reload' });

async function storeFile(cache: Cache, file: AppFile, signal: AbortSignal): Promise<void> {
  if (await isStored(file)) return;
  const { path, integrity } = file;
  const response = await fetchNewest(path, { integrity, signal });
  if (!isGenuine(response)) throw new Error(`Something else came in place of ${path}`);
  await cache.put(path, response);
}

/** Takes over the newest copy of the app. The page comes last: a stored page always has all its files. */
async function takeNewest(signal: AbortSignal): Promise<void> {
  const response = await fetchNewest(PAGE, { signal });
  const page = await response.clone().text();
  if (!response.ok || !page.includes('id="application"')) {
    throw new Error(`The app's page can't be read: ${response.status}`);
  }
  const cache = await caches.open(CACHE);
  const before = await (await cache.match(PAGE))?.text();
  await Promise.all(filesOf(page).map((file) => storeFile(cache, file, signal)));
  await cache.put(PAGE, response);
  if (!before || before === page) return;
  // The page before may be open still, and ask for its files.
  const needed = [PAGE, ...filesOf(page + before).map(({ path }) => path)];
  const stored = (await cache.keys()).map(({ url }) => new URL(url).pathname);
  await Promise.all(stored.filter((path) => !needed.includes(path)).map((path) => cache.delete(path)));
}

let updating = false;

async function update(): Promise<void> {
  const abort = new AbortController();
  setTimeout(() => abort.abort(), LONGEST_UPDATE);
  updating = true;
  await takeNewest(abort.signal).finally(() => {
    updating = false;
  });
}

async function updateFirst(event: WorkerEvent): Promise<void> {
  const newest = update().catch(() => {});
  // Without this the browser stops the worker soon after, and a slow connection would never bring a new version.
  event.waitUntil(newest);
  await Promise.race([newest, new Promise((resolve) => setTimeout(resolve, PATIENCE))]);
}

async function openPage(event: WorkerEvent): Promise<Response> {
  // One at a time, or an update could remove the files that another has just stored for its page.
  if (!updating) await updateFirst(event);
  return (await caches.match(PAGE)) ?? fetch(PAGE);
}

const openFile = async (request: Request, path: string): Promise<Response> =>
  (await storedFile(path)) ?? fetchNewest(request);

worker.addEventListener('install', (event) => {
  event.waitUntil(update().then(() => worker.skipWaiting()));
});

worker.addEventListener('activate', (event) => {
  event.waitUntil(worker.clients.claim());
});

worker.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  if (event.request.method !== 'GET' || origin !== worker.location.origin) return;
  if (pathname === PAGE) event.respondWith(openPage(event));
  else if (pathname.startsWith('/assets/')) event.respondWith(openFile(event.request, pathname));
});

export {};

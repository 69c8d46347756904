/*
 * Loads the service worker among replaced globals, catches the listeners that it registers, and
 * fires them by hand. open() acts as the browser's request and gives the text of the worker's
 * answer. The variables below describe the surroundings: the server's page, the paths that a
 * network answers itself, half-remembered files, content types and delays. beforeEach resets them
 * and installs FIRST, so each test begins with that page stored and then changes what the server
 * has.
 */
import { createHash, webcrypto } from 'node:crypto';
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';

const TYPES = { js: 'text/javascript', css: 'text/css', json: 'application/json' };

const hashOf = (content: string): string => `sha384-${createHash('sha384').update(content).digest('base64')}`;

/** The server's files hold their own paths. */
const pageOf = (...files: string[]): string => {
  // Since a file's content is its path, hashing the path gives the file's hash.
  const links = files.map((path) => `<link href="${path}" data-integrity="${hashOf(path)}" />`);
  return `${links.join('')}<div id="application"></div>`;
};

/**
 * Like a real page it is HTML with a link, but it has neither a data-integrity attribute nor the
 * application element.
 */
const portal = (): Response =>
  new Response('<link href="/portal.css" /><h1>Welcome to our network</h1>', {
    headers: { 'Content-Type': 'text/html' },
  });

/**
 * A text body without headers gets the type text/plain, so the type doesn't mark it as a web page.
 */
const plainText = (): Response => new Response('Welcome to our network');

/** The one cache, as far as the worker uses it. */
const stored = new Map<string, Response>();
const cache = {
  keys: async () => [...stored.keys()].map((path) => ({ url: `http://localhost${path}` })),
  // A body can be read only once; the clone leaves the stored one for the next match.
  match: async (path: string) => stored.get(path)?.clone(),
  put: async (path: string, response: Response) => void stored.set(path, response),
  delete: async (path: string) => stored.delete(path),
};

/** What the server has, and the paths for which a network's own answer comes instead. */
let page: string;
let spoiled: string[];
let intruder: () => Response;
/** The paths of which the browser remembers a half only. The server confirms it by what it calls that version. */
let cutOff: string[];
/** What the server calls its files, by the ending of the name. */
let types: Record<string, string>;
/** milliseconds, by path */
let delays: Record<string, number>;

function answerTo(path: string): Response {
  if (spoiled.includes(path)) return intruder();
  if (path === '/') return new Response(page);
  // '/assets/1.js' splits at its dot, and 'js' picks the type.
  return new Response(path, { headers: { 'Content-Type': types[path.split('.')[1]] } });
}

const listeners: Record<string, (event: object) => void> = {};
/**
 * Resolves with whatever the listener hands over first. The given event is spread last, so the
 * waitUntil of open() replaces this one and only the response counts there.
 */
const run = (type: string, event: object = {}): Promise<any> =>
  new Promise((resolve) => listeners[type]({ waitUntil: resolve, respondWith: resolve, ...event }));
/** What the browser lets the worker finish after it has answered. */
let unfinished: Promise<unknown> | undefined;

async function open(path: string): Promise<string> {
  const request = { method: 'GET', url: `${location.origin}${path}` };
  const waitUntil = (work: Promise<unknown>) => {
    // Kept and not awaited, so a test can see that the answer came before the update was done.
    unfinished = work;
  };
  return (await run('fetch', { request, waitUntil })).text();
}

beforeAll(async () => {
  vi.stubGlobal('addEventListener', (type: string, listener: () => void) => {
    listeners[type] = listener;
  });
  vi.stubGlobal('crypto', webcrypto);
  vi.stubGlobal('skipWaiting', async () => {});
  // Both ways of matching look into the same map.
  vi.stubGlobal('caches', { open: async () => cache, match: cache.match });
  vi.stubGlobal('fetch', async (file: string | { url: string }, options: RequestInit = {}) => {
    const { signal, integrity } = options;
    const path = typeof file === 'string' ? file : new URL(file.url).pathname;
    if (delays[path]) {
      await new Promise((resolve, reject) => {
        setTimeout(resolve, delays[path]);
        // An abort ends the wait, as it would end a real request. Without it, a request delayed by
        // a day would hang for the whole test.
        signal?.addEventListener('abort', reject);
      });
    }
    // Mode 'reload' goes past what the browser remembers. In other modes '/assets/2.js' comes back
    // as '/asse'.
    const isRemembered = options.cache !== 'reload' && cutOff.includes(path);
    const answer = isRemembered ? new Response(path.slice(0, 5)) : answerTo(path);
    // As in a browser, content that doesn't fit the requested hash fails the whole request. The
    // clone leaves the answer's body unread for the worker.
    if (integrity && hashOf(await answer.clone().text()) !== integrity)
      throw new TypeError('Failed to fetch');
    return answer;
  });
  // Comes after the stubs, because the worker needs addEventListener as it loads. It is loaded
  // once, so all tests share the same module.
  await import('./serviceWorker');
});

/**
 * The style sheet is in both pages, so a change from one to the other has files to add, to keep
 * and to leave behind.
 */
const FIRST = pageOf('/assets/1.js', '/assets/1.json', '/assets/both.css');
const SECOND = pageOf('/assets/2.js', '/assets/2.json', '/assets/both.css');

beforeEach(async () => {
  stored.clear();
  spoiled = [];
  intruder = portal;
  cutOff = [];
  types = TYPES;
  delays = {};
  page = FIRST;
  await run('install');
});

describe('when a network itself answers', () => {
  it.each([
    ['its sign-in page', '/', portal],
    ['its sign-in page', '/assets/2.js', portal],
    ['plain text', '/', plainText],
    ['plain text', '/assets/2.js', plainText],
    ['plain text', '/assets/2.json', plainText],
  ])('with %s in place of %s, the app stays as it was', async (_what, path, answer) => {
    page = SECOND;
    spoiled = [path];
    intruder = answer;
    // One wrong answer holds back the whole update: the old page comes, and its files still work.
    expect(await open('/')).toBe(FIRST);
    expect(await open('/assets/1.js')).toBe('/assets/1.js');
    spoiled = [];
    expect(await open('/')).toBe(SECOND);
  });

  it('and was stored by an earlier version, the right file takes its place', async () => {
    // Put straight into the map, past the worker, to imitate what an earlier one left there.
    stored.set('/assets/1.js', portal());
    expect(await open('/assets/1.js')).toBe('/assets/1.js');
    await open('/');
    expect(await stored.get('/assets/1.js')!.text()).toBe('/assets/1.js');
  });

  it('and an earlier worker took plain text for a file, the next start puts the right one in its place', async () => {
    // Here the start comes before the file is asked for, the other way round from the test above.
    stored.set('/assets/1.js', plainText());
    await open('/');
    expect(await open('/assets/1.js')).toBe('/assets/1.js');
  });
});

it.each(['application/octet-stream', 'text/plain', ''])(
  'stores a file that the server calls "%s"',
  async (type) => {
    page = SECOND;
    // Only the JSON file gets the unusual type; its content still fits its hash.
    types = { ...TYPES, json: type };
    expect(await open('/')).toBe(SECOND);
  },
);

it('takes a whole file where the browser remembers half of it', async () => {
  page = SECOND;
  cutOff = ['/assets/2.js'];
  expect(await open('/')).toBe(SECOND);
});

it('opens without waiting for a slow update, and still has the time to finish it', async () => {
  vi.useFakeTimers();
  page = SECOND;
  delays = { '/assets/2.json': 60_000 };
  const opened = open('/');
  await vi.advanceTimersByTimeAsync(4000);
  // After 4 of the 60 seconds that the file needs, only the stored page can be the answer.
  expect(await opened).toBe(FIRST);
  expect(unfinished).toBeDefined();
  // Another version and another start meanwhile must not take away what is stored already.
  page = pageOf('/assets/3.js');
  const openedAgain = open('/');
  await vi.advanceTimersByTimeAsync(60_000);
  await openedAgain;
  vi.useRealTimers();
  await unfinished;
  // The first update had read SECOND before the server's page changed, and it ends with that one.
  expect(await stored.get('/')!.text()).toBe(SECOND);
  expect([...stored.keys()]).toEqual(expect.arrayContaining(['/assets/2.js', '/assets/2.json']));
});

it.each(['/', '/assets/2.json'])(
  'gives up an update when %s never comes, and delays one start only',
  async (path) => {
    vi.useFakeTimers();
    page = SECOND;
    // A day is far more than the test lets pass, so the request can end only by being given up.
    delays = { [path]: 24 * 3_600_000 };
    const opened = open('/');
    await vi.advanceTimersByTimeAsync(4000);
    expect(await opened).toBe(FIRST);
    // No time is advanced for this start, so it has to answer without waiting for a timer.
    expect(await open('/')).toBe(FIRST);
    // By the end of these five minutes the worker must have given up, so that the start after the
    // delay is gone can update.
    await vi.advanceTimersByTimeAsync(5 * 60_000);
    vi.useRealTimers();
    expect(await open('/assets/1.json')).toBe('/assets/1.json');
    delays = {};
    expect(await open('/')).toBe(SECOND);
  },
);

it('keeps the files of a page that may still be open until the next update', async () => {
  page = SECOND;
  await open('/');
  // The second start finds the same page, which must not count as an update that clears old files
  // away.
  await open('/');
  expect(stored.has('/assets/1.json')).toBe(true);
  page = pageOf('/assets/3.js');
  await open('/');
  // With the third page stored, SECOND's files stay and the two that only FIRST used are gone. The
  // style sheet remains because SECOND uses it too.
  expect([...stored.keys()].sort()).toEqual([
    '/',
    '/assets/2.js',
    '/assets/2.json',
    '/assets/3.js',
    '/assets/both.css',
  ]);
});

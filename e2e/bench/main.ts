/*
 * Runs the benchmarks named on the command line, or all of them if none is named, and prints each
 * measured time beside its limit. Each benchmark has a function here that turns its raw times into
 * results of one shape, which the loop at the end compares and prints. A slow result doesn't stop
 * the run, but makes the process end with code 1.
 */
import { build } from 'vite';
import { ensureChromium } from '../support/chromium';
import { openDevice } from '../support/device';
import { DIST } from '../support/dist';
import { firstSignIn, setUp } from '../support/patient';
import { benchDiaries } from './diaries';
import { benchReviewScreen } from './reviewScreen';
import { benchSignIn } from './signIn';
import { benchStore } from './store';
import type { Timing } from './store.page';

interface Result {
  what: string;
  /** milliseconds */
  took: number;
  /**
   * Also in milliseconds, and still allowed itself. Limits relative to another measurement are
   * multiplied out beforehand.
   */
  limit: number;
}

/**
 * For 40 values this picks index 37, the third slowest. It sorts the given array in place and
 * needs at least one value.
 */
const percentile95 = (values: number[]): number =>
  values.sort((a, b) => a - b)[Math.ceil(values.length * 0.95) - 1];

/**
 * The most that a piece of work may take, in parts of the other library's time. A count is the same single request
 * in both, so that only a clear difference says anything.
 */
const storeLimits: Partial<Record<Timing['work'], number>> = {
  'read all': 0.8,
  'count a hundred times': 1.15,
};

async function store(): Promise<Result[]> {
  const timings = await benchStore();
  return timings.map(({ work, ours, dexie }) => {
    // Work without an entry may take as long as dexie does. If dexie needs 50 ms to read all, the
    // limit is 40.
    const share = storeLimits[work] ?? 1;
    return { what: `store: ${work} (limit: ${share} of dexie)`, took: ours, limit: dexie * share };
  });
}

async function signIn(): Promise<Result[]> {
  // The warm time has to meet two limits: with 800 ms for English alone, the second is 920 and
  // stricter than the fixed 1000.
  const { english, all } = await benchSignIn();
  return [
    { what: 'sign-in screen after navigation', took: all.warm, limit: 1000 },
    { what: 'the same (limit: 1.15 of that with English alone)', took: all.warm, limit: english.warm * 1.15 },
    { what: 'in a cold browser (limit: likewise)', took: all.cold, limit: english.cold * 1.15 },
  ];
}

async function diaries(): Promise<Result[]> {
  const { first, recorded, last } = await benchDiaries();
  return [
    { what: 'next screen, first diaries, 95th percentile', took: percentile95(first), limit: 50 },
    { what: 'next screen, recorded, 95th percentile', took: percentile95(recorded), limit: 50 },
    { what: 'next screen, 300th stored diary, 95th percentile', took: percentile95(last), limit: 50 },
  ];
}

async function reviewScreen(): Promise<Result[]> {
  const { page, close } = await openDevice();
  try {
    await setUp(page);
    await firstSignIn(page);
    const times = await benchReviewScreen(page);
    return [
      { what: 'review screen with 200 entries, 95th percentile', took: percentile95(times), limit: 50 },
    ];
  } finally {
    // Closes the device even if a step fails.
    await close();
  }
}

ensureChromium();
const wanted = process.argv.slice(2);
/**
 * The order here is the order of the runs, whatever the order on the command line.
 */
const benches = { signIn, store, diaries, reviewScreen };
let slow = false;
for (const [name, run] of Object.entries(benches)) {
  if (wanted.length > 0 && !wanted.includes(name)) continue;
  // Replaces the contents of DIST with a fresh build before the diaries are timed; the build
  // itself isn't measured.
  if (name === 'diaries') await build({ logLevel: 'warn', build: { outDir: DIST, emptyOutDir: true } });
  for (const { what, took, limit } of await run()) {
    const verdict = took <= limit ? 'ok  ' : 'SLOW';
    slow ||= took > limit;
    console.log(`${verdict} ${took.toFixed(1).padStart(8)} ms of ${limit.toFixed(1).padStart(8)}  ${what}`);
  }
}
// Setting the code instead of exiting at once lets pending output be written.
process.exitCode = slow ? 1 : 0;

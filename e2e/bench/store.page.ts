/*
 * Times two IndexedDB stores inside the browser on the same four kinds of work. Each side is
 * wrapped as a contestant with the same set of functions, so the comparison can run either without
 * knowing which it has. For every kind of work it takes the fastest round of each, and at the end
 * it drops both databases. The entry point hangs on the global object, where the process that
 * drives the browser calls it.
 */
import Dexie from 'dexie';
import { DABL } from '@/dataaccess';

export interface Timing {
  work: Work;
  /** milliseconds, the fastest round */
  ours: number;
  dexie: number;
}

type Work = 'save in one batch' | 'save one by one' | 'read all' | 'count a hundred times';
type Contestant = Record<Work, () => Promise<unknown>> & {
  clear(): Promise<unknown>;
  drop(): Promise<unknown>;
};

const RECORDS = 10_000;
/**
 * The order matters: the contestants are emptied before saves alone, so reading and counting work
 * on the 10,000 records that the last batch round left behind.
 */
const ROUNDS: Array<[Work, number]> = [
  ['save one by one', 1],
  ['save in one batch', 10],
  ['read all', 40],
  ['count a hundred times', 20],
];

/**
 * Makes fresh objects on each call, because Dexie writes the generated id into an object it saves.
 * Record 41 gets question Q1, and each of the 40 questions gets 250 records.
 */
const newRecords = (): Array<Record<string, unknown>> =>
  Array.from({ length: RECORDS }, (_, n) => ({ question_id: `Q${n % 40}`, response: String(n), repeat: n }));

/** One count is shorter than the browser's clock can tell. */
async function repeatedly(work: () => Promise<unknown>): Promise<void> {
  for (let i = 0; i < 100; i++) await work();
}

function ours(): Contestant {
  const store = DABL({ prefer: 'IndexedDB', name: 'BenchOurs' });
  store.collection('Answer');
  return {
    'save in one batch': () => store.save('Answer', newRecords()),
    'save one by one': async () => {
      for (const record of newRecords()) await store.save('Answer', record);
    },
    'read all': () => store.all('Answer'),
    'count a hundred times': () => repeatedly(() => store.count('Answer')),
    clear: () => store.clear('Answer'),
    drop: () => store.drop(),
  };
}

function dexie(): Contestant {
  const database = new Dexie('BenchDexie');
  database.version(1).stores({ Answer: '++id' });
  const answers = database.table('Answer');
  return {
    'save in one batch': () => answers.bulkPut(newRecords(), { allKeys: true }),
    'save one by one': async () => {
      for (const record of newRecords()) await answers.put(record);
    },
    'read all': () => answers.toArray(),
    'count a hundred times': () => repeatedly(() => answers.count()),
    clear: () => answers.clear(),
    drop: () => database.delete(),
  };
}

async function time(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/**
 * Both do the same work in turn and take turns in going first. The fastest round counts, since everything else
 * that the machine does can only slow a round down.
 */
async function compare(work: Work, rounds: number, [ours, dexie]: Contestant[]): Promise<Timing> {
  // Infinity lets the first round's time win whatever it is.
  const fastest = new Map([ours, dexie].map((contestant) => [contestant, Infinity]));
  for (let round = 0; round < rounds; round++) {
    for (const contestant of round % 2 ? [ours, dexie] : [dexie, ours]) {
      // Emptying happens before the clock starts, so it costs neither side time.
      if (work.startsWith('save')) await contestant.clear();
      fastest.set(contestant, Math.min(fastest.get(contestant)!, await time(contestant[work])));
    }
  }
  return { work, ours: fastest.get(ours)!, dexie: fastest.get(dexie)! };
}

async function benchStore(): Promise<Timing[]> {
  const contestants = [ours(), dexie()];
  const results: Timing[] = [];
  for (const [work, rounds] of ROUNDS) results.push(await compare(work, rounds, contestants));
  await Promise.all(contestants.map((contestant) => contestant.drop()));
  return results;
}

Object.assign(globalThis, { benchStore });

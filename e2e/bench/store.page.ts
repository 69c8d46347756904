import Dexie from 'dexie';
import { DABL } from '@/dataaccess';

export interface Timing {
  work: string;
  /** milliseconds, the median of all rounds */
  ours: number;
  dexie: number;
}

type Work = 'save in one batch' | 'save one by one' | 'read all' | 'count';
type Contestant = Record<Work, () => Promise<unknown>> & {
  clear(): Promise<unknown>;
  drop(): Promise<unknown>;
};

const RECORDS = 10_000;
const ROUNDS = 5;

const newRecords = (): Array<Record<string, unknown>> =>
  Array.from({ length: RECORDS }, (_, n) => ({ question_id: `Q${n % 40}`, response: String(n), repeat: n }));

function ours(): Contestant {
  const store = DABL({ prefer: 'IndexedDB', name: 'BenchOurs' });
  store.collection('Answer');
  return {
    'save in one batch': () => store.save('Answer', newRecords()),
    'save one by one': async () => {
      for (const record of newRecords()) await store.save('Answer', record);
    },
    'read all': () => store.all('Answer'),
    count: () => store.count('Answer'),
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
    count: () => answers.count(),
    clear: () => answers.clear(),
    drop: () => database.delete(),
  };
}

async function time(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

const median = (values: number[]): number => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** Both do each piece of work in turn, and take turns in going first, so that neither gets the warmer browser. */
async function compare(work: Work, contestants: Contestant[]): Promise<Timing> {
  const times: number[][] = [[], []];
  const isWrite = work.startsWith('save');
  const repeats = work === 'count' ? 50 : 1;
  for (let round = 0; round <= ROUNDS; round++) {
    for (const turn of round % 2 ? [0, 1] : [1, 0]) {
      const contestant = contestants[turn];
      if (isWrite) await contestant.clear();
      const taken = await time(async () => {
        for (let i = 0; i < repeats; i++) await contestant[work]();
      });
      if (round > 0) times[turn].push(taken / repeats);
    }
  }
  return { work, ours: median(times[0]), dexie: median(times[1]) };
}

async function benchStore(): Promise<Timing[]> {
  const contestants = [ours(), dexie()];
  const results: Timing[] = [];
  for (const work of ['save in one batch', 'save one by one', 'read all', 'count'] as const) {
    results.push(await compare(work, contestants));
  }
  await Promise.all(contestants.map((contestant) => contestant.drop()));
  return results;
}

Object.assign(globalThis, { benchStore });

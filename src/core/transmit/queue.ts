import Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { Transmission, Transmissions } from '../storage/models/Transmission';
import { collectionOf } from '../storage/stores';
import { isStudyOnline } from './connection';

const logger = new Logger('transmit');

/** Fires "left" each time a record has been sent and has left the queue, and "failed" when sending one failed. */
export const queueEvents: Backbone.Events = Object.create(Backbone.Events);

/** The records under way in this window, by id. */
const underWay = new Map<number, Promise<void>>();

/** Runs a step that no other window may run at the same time; skips it when one does. */
async function alone(name: string, step: () => Promise<void>): Promise<void> {
  if (!navigator.locks) return step();
  await navigator.locks.request(name, { ifAvailable: true }, (lock) => (lock ? step() : undefined));
}

/** Hands a record to its transmit function, which takes it out of the queue when all is done. */
async function transmit(record: Backbone.Model, queue: Transmissions): Promise<void> {
  // Another window may have sent it since the queue was read.
  if (!(await collectionOf(Transmission).get(record.id as number))) return;
  const run = QV.Transmit[record.get('method')];
  if (!run) throw new Error(`No transmit function is registered as "${record.get('method')}"`);
  await run.call(queue, { ...record.attributes });
  queueEvents.trigger('left');
}

/** Runs one record of the queue. While it is under way, whoever asks for it again gets the same promise. */
export function execute(record: Backbone.Model, queue: Transmissions): Promise<void> {
  const id = record.id as number;
  const running = underWay.get(id);
  if (running) return running;
  const run = alone(`transmission-${id}`, () => transmit(record, queue)).finally(() => underWay.delete(id));
  underWay.set(id, run);
  run.catch(() => queueEvents.trigger('failed'));
  return run;
}

Object.assign(Transmissions.prototype, {
  execute(this: Transmissions, index: number): Promise<void> {
    return execute(this.at(index), this);
  },
});

/** Whoever asks waits for a record on its way, but the rules of a sync may ask themselves and would wait for ever. */
const isBusyWithSync = (record: Backbone.Model): boolean =>
  underWay.has(record.id as number) && record.get('method') === 'customSyncData';

/**
 * Runs every record of the queue once, those included that are added meanwhile. A record that fails stays and
 * doesn't hold up the others, unless the service itself is out of reach. Gives the number of records still waiting.
 */
export async function transmitAll(): Promise<number> {
  const tried = new Set<unknown>();
  for (;;) {
    const queue = await Transmissions.fetchCollection();
    const untried = queue.filter(({ id }) => !tried.has(id));
    if (untried.length === 0) return queue.length;
    for (const record of untried) {
      tried.add(record.id);
      if (isBusyWithSync(record)) continue;
      if (!(await succeeds(record, queue)) && !(await isStudyOnline())) return queue.length;
    }
  }
}

const succeeds = (record: Backbone.Model, queue: Transmissions): Promise<boolean> =>
  execute(record, queue).then(
    () => true,
    (failure) => {
      logger.error(`Transmission ${record.id} stays queued`, failure);
      return false;
    },
  );

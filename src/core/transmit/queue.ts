import Backbone from 'backbone';
import _ from 'underscore';
import { QV } from '@/application';
import type { StoredRecord } from '@/dataaccess';
import { Logger } from '../log/Logger';
import { FAILED, isWaiting, Transmission, Transmissions } from '../storage/models/Transmission';
import { fromStored, UnreadableRecord } from '../storage/recordCoding';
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
  const stored = await collectionOf(Transmission).get(record.id as number);
  // Another window may have sent it since the queue was read.
  if (!stored) return;
  const run = QV.Transmit[record.get('method')];
  if (!run) throw new Error(`No transmit function is registered as "${record.get('method')}"`);
  try {
    await run.call(queue, fromStored(Transmission.schema, stored));
  } catch (failure) {
    if (!(failure instanceof UnreadableRecord)) throw failure;
    return setAside(stored, record.get('params'), failure);
  }
  queueEvents.trigger('left');
}

/** Marks a record that can't be sent. It is tried again all the same, in case the device's key comes back. */
async function setAside(stored: StoredRecord, params: string, reason: UnreadableRecord): Promise<void> {
  if (stored.status === FAILED) return;
  logger.error(`Transmission ${stored.id} can't be sent: ${params}`, reason);
  // As it is stored: what can't be read must not be written anew.
  await collectionOf(Transmission).save({ ...stored, status: FAILED });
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

const isSync = (record: Backbone.Model): boolean => record.get('method') === 'customSyncData';

/** Whoever asks waits for a record on its way, but the rules of a sync may ask themselves and would wait for ever. */
const isBusyWithSync = (record: Backbone.Model): boolean =>
  underWay.has(record.id as number) && isSync(record);

/** The answer to a sync would undo what the other records are about to tell. */
const isTooEarly = async (record: Backbone.Model): Promise<boolean> =>
  isSync(record) &&
  (await Transmissions.fetchCollection()).some((other) => isWaiting(other) && !isSync(other));

/**
 * Runs every record of the queue once, those included that are added meanwhile. A record that fails stays and
 * doesn't hold up the others, unless the service itself is out of reach. Gives the number of records still waiting.
 */
export async function transmitAll(): Promise<number> {
  const tried = new Set<unknown>();
  for (;;) {
    const queue = await Transmissions.fetchCollection();
    const untried = queue.filter(({ id }) => !tried.has(id));
    if (untried.length === 0) return queue.filter(isWaiting).length;
    for (const record of _.sortBy(untried, isSync)) {
      tried.add(record.id);
      if (isBusyWithSync(record) || (await isTooEarly(record))) continue;
      if (!(await succeeds(record, queue)) && !(await isStudyOnline())) return queue.filter(isWaiting).length;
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

import type Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { Transmissions } from '../storage/models/Transmission';

const logger = new Logger('transmit');

/** The records under way in this window, by id. */
const underWay = new Map<number, Promise<void>>();

/** Runs a step that no other window may run at the same time; skips it when one does. */
async function alone(name: string, step: () => Promise<void>): Promise<void> {
  if (!navigator.locks) return step();
  await navigator.locks.request(name, { ifAvailable: true }, (lock) => (lock ? step() : undefined));
}

/** Hands a record to its transmit function, which takes it out of the queue when all is done. */
async function transmit(record: Backbone.Model, queue: Transmissions): Promise<void> {
  const stored = await Transmissions.fetchCollection();
  // Another window may have sent it since the queue was read.
  if (!stored.get(record.id)) return;
  const run = QV.Transmit[record.get('method')];
  if (!run) throw new Error(`No transmit function is registered as "${record.get('method')}"`);
  await run.call(queue, { ...record.attributes });
}

/** Runs one record of the queue. While it is under way, whoever asks for it again gets the same promise. */
export function execute(record: Backbone.Model, queue: Transmissions): Promise<void> {
  const id = record.id as number;
  const running = underWay.get(id);
  if (running) return running;
  const run = alone(`transmission-${id}`, () => transmit(record, queue)).finally(() => underWay.delete(id));
  underWay.set(id, run);
  return run;
}

Object.assign(Transmissions.prototype, {
  execute(this: Transmissions, index: number): Promise<void> {
    return execute(this.at(index), this);
  },
});

/** A form on its way is worth waiting for; a sync's own rules may be the ones who ask, so it isn't. */
const isBusyWithSync = (record: Backbone.Model): boolean =>
  underWay.has(record.id as number) && record.get('method') !== 'transmitQuestionnaire';

/**
 * Runs every record of the queue once, those included that are added meanwhile. A record that fails stays and
 * doesn't hold up the others. Gives the number of records that are still waiting.
 */
export async function transmitAll(): Promise<number> {
  const tried = new Set<number>();
  for (;;) {
    const queue = await Transmissions.fetchCollection();
    const next = queue.find((record) => !tried.has(record.id as number));
    if (!next) return queue.length;
    tried.add(next.id as number);
    if (isBusyWithSync(next)) continue;
    await execute(next, queue).catch((failure) =>
      logger.error(`Transmission ${next.id} stays queued`, failure),
    );
  }
}

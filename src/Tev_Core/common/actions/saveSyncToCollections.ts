import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { security } from '@/core/session';
import { isWaiting, type Transmissions } from '@/core/storage';
import { entryOf } from '@/core/storage/saveTogether';
import { queueEvents } from '@/core/transmit';
import { deferredSync } from '../deferredSync';
import { parseXml } from '../xml';

const logger = new Logger('Tev.action:processSync');

/** A collection of the answer with the records that are ready to be stored in it. */
interface Prepared {
  name: string;
  models: any[];
}

interface Outcomes<T> {
  done: T[];
  failures: unknown[];
}

/** What another sync would not change, so that none is due for it. */
class LastingObstacle extends Error {}

/** Waits for all of them, whatever becomes of each. */
async function settleAll<T>(work: Promise<T>[]): Promise<Outcomes<T>> {
  const results = await Promise.allSettled(work);
  return {
    done: results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : [])),
    failures: results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : [])),
  };
}

function logSection(title: string, failures: unknown[], log: (failure: any) => void): void {
  if (failures.length === 0) return;
  logger.traceEnter(title);
  failures.forEach(log);
  logger.traceExit(title);
}

/** The class that is registered under a name which came from outside. */
function classNamed(table: Record<string, any>, name: string): any {
  if (!Object.hasOwn(table, name)) throw new LastingObstacle(`"${name}" is not registered`);
  return table[name];
}

async function prepareModel(element: Element): Promise<any> {
  const name = element.nodeName;
  logger.info(`Processing XML for single model: ${name}`);
  const model = new (classNamed(QV.Model, name))();
  for (const { name: field, value } of element.attributes) {
    logger.info(`adding attribute "${field}" with value "${value}" to model ${name}`);
    if (model.set(field, value) === false) {
      throw `attribute "${field}" with value "${value}" failed validation, check schema for ${name}`;
    }
  }
  return model;
}

async function prepareCollection({ nodeName: name, children }: Element): Promise<Prepared> {
  if (children.length === 0) {
    logger.info(`Collection ${name} has no models to process.`);
    return { name, models: [] };
  }
  const total = children.length;
  logger.info(`Processing XML for collection: ${name}. ${total} model(s) available for processing`);
  const { done: models, failures } = await settleAll([...children].map(prepareModel));
  logger.info(`Collection ${name}: successfully prepped ${models.length}/${total} model(s) for saving`);
  logSection(
    `${failures.length} models(s) were unable to be prepped, listing rejection reasons:`,
    failures,
    (reason) => logger.warn(`Prepping model for collection ${name} failed:`, reason),
  );
  return { name, models };
}

/**
 * The ids of the records to replace, where it is not the whole collection. Throws when the answer would take away or
 * overwrite what the back end doesn't have yet, or what no diary can do without. Its records may be of other models
 * than the collection's own.
 */
async function replaceable(collection: any, models: any[]): Promise<'all' | number[]> {
  const kinds = new Set([collection.model, ...models.map((model) => model.constructor)]);
  const { Transmission, Dashboard, Answer, Subject, User } = QV.Model;
  const hasParticipant = models.some((model) => model.get('krpt'));
  const mayEnter = models.some((model) => model.get('active') && model.get('password'));
  if ((collection.model === Subject && !hasParticipant) || (collection.model === User && !mayEnter)) {
    throw new Error('It would leave the device without its participant or without anybody who can sign in');
  }
  if (!kinds.has(Transmission) && !kinds.has(Dashboard) && !kinds.has(Answer)) return 'all';
  // Read before the queue is, so that a form completed from now on is not among the records to remove.
  await collection.fetch({ onExceptionKeepOriginal: true });
  const queue: Transmissions = await QV.Collection.Transmissions.fetchCollection();
  const forms = queue.where({ method: 'transmitQuestionnaire' });
  if (kinds.has(Transmission) || forms.some(isWaiting)) {
    throw new Error('It would touch records that were not sent yet');
  }
  if (forms.length > 0) throw new LastingObstacle("It would touch a form that can't be sent");
  return collection.pluck('id');
}

/** Replaces what is stored, all at once; gives false when a record had to be left out. */
async function replaceCollection({ name, models }: Prepared): Promise<boolean> {
  const collection = new (classNamed(QV.Collection, name))();
  const { done, failures } = await settleAll(models.map(async (model) => ({ model, entry: entryOf(model) })));
  const storable = done.map(({ model }) => model);
  const entries = done.map(({ entry }) => entry);
  await collection.replaceStored(await replaceable(collection, storable), entries);
  logger.info(`Successfully cleared collection ${name}`);
  logger.info(`Successfully saved ${done.length}/${models.length} model(s) into collection ${name}`);
  logSection(
    `Collection ${name} was cleared, but ${failures.length} model(s) failed to save, listing rejection reasons:`,
    failures,
    (reason) =>
      logger.error(
        'Failed to save model after clearing collection! We are now potentially missing data.',
        reason,
      ),
  );
  return failures.length === 0;
}

/** Stores an answer's collections in place of the present ones; gives false when data are missing after it. */
async function saveAnswer(input: string): Promise<boolean> {
  const elements = [...parseXml(input).documentElement.children];
  logger.info(`${elements.length} collection(s) available for processing from sync.`);
  const { done: prepared } = await settleAll(elements.map(prepareCollection));
  logger.info(`Successfully prepped ${prepared.length}/${elements.length} collection(s) for saving.`);

  const problems: Array<{ name: string; reason: unknown }> = [];
  const complete = await Promise.all(
    prepared.map((collection) =>
      replaceCollection(collection).catch((reason) => {
        problems.push({ name: collection.name, reason });
        return reason instanceof LastingObstacle;
      }),
    ),
  );
  logger.info(
    `Successfully cleared ${prepared.length - problems.length}/${prepared.length} collections, and processed saving of new models.`,
  );
  logSection(
    `${problems.length} collections(s) failed to clear or encountered some other unexpected error, listing rejection reasons:`,
    problems,
    ({ name, reason }) =>
      logger.error(`Collection ${name} failed to clear or encountered unexpected error:`, reason),
  );
  return complete.every(Boolean);
}

Ruvex.action('saveSyncToCollections', async ({ input, webServiceFunction }) => {
  deferredSync.clear(webServiceFunction);
  localStorage.removeItem('Tev_ActivationSync');
  logger.traceEnter('Begin Parsing Tev CustomDataSync');
  const complete = await saveAnswer(input).catch((error) => {
    logger.error('Unexpected error processing custom sync:', error);
    return false;
  });
  await security.refresh().catch((error) => logger.error("The stored records can't be read again", error));
  if (!complete) {
    deferredSync.set(webServiceFunction);
    queueEvents.trigger('failed');
  }
  logger.traceExit('Begin Parsing Tev CustomDataSync');
});

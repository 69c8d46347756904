import _ from 'underscore';
import type { Entry } from '@/dataaccess';
import { ActionQueue } from '@/dataaccess/ActionQueue';
import type { ModelStorageBase } from './ModelStorageBase';
import { collectionOf, DATA, storageError, storeName, storeOf } from './stores';

const reservations = new ActionQueue();

/** Gives new records their ids ahead of storing, so that they can name each other. */
export function reserveIds(models: ModelStorageBase[]): Promise<void> {
  for (const { storedClass } of models) collectionOf(storedClass);
  return reservations.run(async () => {
    const created = models.filter((model) => model.isNew());
    const byStore = _.groupBy(created, (model) => storeName(model.storedClass));
    for (const [name, siblings] of Object.entries(byStore)) {
      const ids = await storeOf(DATA).reserveIds(name, siblings.length);
      siblings.forEach((model, index) => {
        model.set({ id: ids[index] });
      });
    }
  });
}

/** A record as its store takes it. Throws when a required field is missing. */
export const entryOf = (model: ModelStorageBase): Entry => ({
  collection: collectionOf(model.storedClass).name,
  record: model.toStored(),
});

/**
 * Stores records of any models in one transaction: all of them, or none. It may be called again with the same
 * records after a failure, also when that came after they had been stored: they keep their ids.
 */
export async function saveTogether(models: ModelStorageBase[]): Promise<void> {
  try {
    await reserveIds(models);
    await storeOf(DATA).changeTogether(models.map(entryOf));
  } catch (reason) {
    throw storageError('The records are not saved', reason);
  }
}

import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { ModelStorageBase } from '@/core/storage/ModelStorageBase';
import { StorageCollection } from '@/core/storage/StorageCollection';
import { Tev } from '../Tev';

const registered = (table: Record<string, any>, name: string): any =>
  Object.hasOwn(table, name) ? table[name] : undefined;

/** A stored collection by the name of its class, filled. */
export async function getCollection(name: string): Promise<any> {
  const logger = new Logger('Tev_Utilities.getCollection');
  try {
    const Collection = registered(QV.Collection, name);
    if (!Collection) throw new Error(`Failed: ${name} is not a valid collection.`);
    const collection = await Collection.fetchCollection();
    logger.info(`Successfully fetched collection ${name}`);
    return collection;
  } catch (error) {
    logger.error(`Failed: unable to fetch data for ${name}.`, error);
    throw error;
  }
}

/** Several stored collections under their names. */
export function getCollections(names: string[]): Promise<Record<string, any>> {
  if (!Array.isArray(names)) throw new Error('Fail to get collections. CollectionNames is not an array.');
  return Promise.all(names.map(getCollection)).then((collections) =>
    Object.fromEntries(names.map((name, index) => [name, collections[index]])),
  );
}

/** Clears each collection that exists, and rejects when one of them doesn't. */
export async function clearCollections(names: string[]): Promise<void> {
  const logger = new Logger('CollectionModelUtils.clearCollections');
  await Promise.all(
    names.map(async (name) => {
      const Collection = registered(QV.Collection, name);
      if (!Collection) throw new Error(`Unable to clear collection. Collection "${name}" does not exist.`);
      await new Collection().clear();
      logger.info(`Successfully clear "${name}" Collection.`);
    }),
  );
}

/** A new record of the model that the element is named after, with the element's attributes as fields. */
export function convertXmlElementToModel(element: Element): any {
  const fail = (problem: string) => {
    const message = `Failed to convert XML to Model. ${problem}`;
    new Logger('CollectionModelUtils.convertXmlElementToModel').error(message);
    return new Error(message);
  };
  if (element.attributes.length === 0) {
    throw fail(`No values could be processed in the supplied element : ${element}`);
  }
  const Model = registered(QV.Model, element.nodeName);
  if (!Model) throw fail(`"${element.nodeName}" model does not exist.`);
  return new Model(Object.fromEntries([...element.attributes].map(({ name, value }) => [name, value])));
}

/** A collection class for any store, known to no registry. */
export function DynamicCollection(storeName: string): any {
  const Model = class extends ModelStorageBase {
    static override storage = storeName;
  };
  Object.defineProperty(Model, 'name', { value: storeName });
  const Collection = class extends StorageCollection {};
  Collection.prototype.model = Model;
  return Collection;
}

Object.assign(Tev.CollectionModelUtils, {
  getCollection,
  getCollections,
  clearCollections,
  convertXmlElementToModel,
  DynamicCollection,
});

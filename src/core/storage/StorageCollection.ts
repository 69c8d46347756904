import Backbone from 'backbone';
import type { Entry, Removal, StoredRecord } from '@/dataaccess';
import { Logger } from '../log/Logger';
import type { ModelStorageBase } from './ModelStorageBase';
import { fromStored, type ReadOptions } from './recordCoding';
import { saveTogether } from './saveTogether';
import { collectionOf, type StoredClass, storageError, storeOf } from './stores';

const logger = new Logger('Storage');

/** All stored records of one model, in the order of their ids. */
export class StorageCollection<M extends ModelStorageBase = any> extends Backbone.Collection<M> {
  static async fetchCollection<C extends StorageCollection>(
    this: new () => C,
    options?: ReadOptions,
  ): Promise<C> {
    const collection = new this();
    await collection.fetch(options);
    return collection;
  }

  /** Without any of its records the app can't run, so that a read which finds only unreadable ones fails. */
  declare readonly isEssential: boolean;

  private get storedClass(): StoredClass {
    return this.model as unknown as StoredClass;
  }

  /** Fills the collection; a promise of the records' plain fields. */
  override fetch(options?: any): any {
    return this.read(options);
  }

  /** Saves every record of the collection, or none. */
  save(): Promise<void> {
    return saveTogether(this.models);
  }

  /** Removes every stored record of the model. */
  async clear(): Promise<void> {
    await this.attempt('cleared', collectionOf(this.storedClass).clear());
    this.reset();
  }

  /**
   * Stores records of any models in place of all that the collection has stored, or of the records with the ids: all
   * of it, or nothing.
   */
  async replaceStored(replaced: 'all' | number[], entries: Entry[]): Promise<void> {
    const { name: collection } = collectionOf(this.storedClass);
    const removals: Removal[] =
      replaced === 'all' ? [{ collection, clear: true }] : replaced.map((id) => ({ collection, id }));
    const changes = [...removals, ...entries];
    await this.attempt('replaced', storeOf(this.storedClass.database).changeTogether(changes));
  }

  async destroy(id: number): Promise<void> {
    await this.attempt(`without ${id}`, collectionOf(this.storedClass).remove(id));
    this.remove(id as any);
  }

  private async read(options?: ReadOptions): Promise<StoredRecord[]> {
    const { records } = await this.attempt('read', collectionOf(this.storedClass).all());
    const fields = records.flatMap((record) => this.readOne(record, options));
    if (this.isEssential && records.length > 0 && fields.length === 0) {
      throw new Error(`None of the ${this.storedClass.name} records can be read`);
    }
    this.reset(fields as any);
    return fields;
  }

  /** A record that can't be read stays stored, and doesn't keep the others from being used. */
  private readOne(record: StoredRecord, options?: ReadOptions): StoredRecord[] {
    try {
      return [fromStored(this.storedClass.schema, record, options)];
    } catch (error) {
      logger.error(`${this.storedClass.name} ${record.id} is left aside`, error);
      return [];
    }
  }

  private attempt<T>(goal: string, work: Promise<T>): Promise<T> {
    return work.catch((reason) => {
      throw storageError(`The ${this.storedClass.name} records are not ${goal}`, reason);
    });
  }
}

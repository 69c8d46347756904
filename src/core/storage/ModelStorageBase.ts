import Backbone from 'backbone';
import { Logger } from '../log/Logger';
import { fromStored, type ReadOptions, toStored, UnreadableRecord } from './recordCoding';
import { fitToSchema, missingFields, type Schema } from './schema';
import { collectionOf, DATA, type StoredClass, storageError } from './stores';

const logger = new Logger('Storage');

interface DestroyCallbacks {
  success?(model: ModelStorageBase): void;
  error?(reason: unknown): void;
}

/** A record that is kept in a database. Its class is stored under its own name, or under `storage`. */
export class ModelStorageBase extends Backbone.Model<any> {
  static schema: Schema = {};
  static database = DATA;
  static storage?: string;

  private saving: Promise<unknown> = Promise.resolve();

  get storedClass(): StoredClass {
    return this.constructor as unknown as StoredClass;
  }

  /** Gives false when the schema refuses a value. The other values given with it are set all the same. */
  override set(key: any, value?: any, options?: any): any {
    if (key === null || key === undefined) return this;
    const isRecord = typeof key === 'object';
    const { accepted, refused } = fitToSchema(this.storedClass.schema, isRecord ? key : { [key]: value });
    // The store numbers its records, while those of the back end name their ids as text.
    if (/^\d+$/.test(accepted.id as string)) accepted.id = Number(accepted.id);
    for (const name of refused) logger.error(`${this.storedClass.name} refuses the value for ${name}`);
    const result = super.set(accepted, isRecord ? value : options);
    return refused.length === 0 && result;
  }

  /** A promise of the id, which the record then has. Saves of one record follow each other. */
  override save(attributes: Record<string, unknown> = {}): any {
    if (!this.set(attributes))
      return Promise.reject(this.failure(`does not take these values for ${Object.keys(attributes)}`));
    this.saving = this.saving.then(
      () => this.write(),
      () => this.write(),
    );
    return this.saving;
  }

  /** A promise of this model with the fields stored under its id. */
  override fetch(options?: any): any {
    return this.read(options);
  }

  /** Removes the stored record. Failures go to `error` where it is given, else they reject the promise. */
  override destroy({ success, error }: DestroyCallbacks = {}): any {
    const removal = this.isNew() ? Promise.resolve() : collectionOf(this.storedClass).remove(Number(this.id));
    const removed = removal.then(
      () => {
        this.trigger('destroy', this, this.collection, {});
        success?.(this);
      },
      (reason) => {
        throw storageError(`${this.storedClass.name} ${this.id} is not removed`, reason);
      },
    );
    return error ? removed.catch(error) : removed;
  }

  /** The record as it goes into the database. Throws when a required field is missing. */
  toStored(): Record<string, unknown> {
    const { schema } = this.storedClass;
    const missing = missingFields(schema, this.attributes);
    if (missing.length > 0) throw this.failure(`lacks ${missing.join(', ')}`);
    return toStored(schema, this.attributes);
  }

  private async write(): Promise<number> {
    const record = this.toStored();
    try {
      const id = await collectionOf(this.storedClass).save(record);
      this.set({ id });
      return id;
    } catch (reason) {
      throw storageError(`A ${this.storedClass.name} is not saved`, reason);
    }
  }

  private async read(options?: ReadOptions): Promise<this> {
    const record = await collectionOf(this.storedClass).get(Number(this.id));
    if (!record) throw new UnreadableRecord(this.describe('is not stored'));
    try {
      this.set(fromStored(this.storedClass.schema, record, options));
    } catch (cause) {
      throw new UnreadableRecord(this.describe("can't be read"), { cause });
    }
    return this;
  }

  private failure(what: string): Error {
    return new Error(this.describe(what));
  }

  private describe(what: string): string {
    return [this.storedClass.name, this.id, what].filter((part) => part !== undefined).join(' ');
  }
}

import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** A request that waits until the back end has taken it. */
export class Transmission extends ModelStorageBase {
  static override schema: Schema = {
    method: { type: String, required: true },
    params: { type: String, encrypt: true },
    created: { type: Number },
    hideCount: {},
    status: { type: String },
  };
}

/** The status of a record that can't be sent, as things are: it is kept, and holds nothing else up. */
export const FAILED = 'failed';

export const isWaiting = (record: Transmission): boolean => record.get('status') !== FAILED;

export class Transmissions extends StorageCollection<Transmission> {
  /** Runs the record at a position; provided by the transmission queue. */
  declare execute: (index: number) => Promise<void>;

  static {
    this.prototype.model = Transmission;
  }

  /** A record that was written under another device key can't be sent, and must not hold up the others. */
  override fetch(options: object = {}): any {
    return super.fetch({ onExceptionKeepOriginal: true, ...options });
  }
}

register(Transmission, Transmissions);

import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { LOG } from '../stores';
import { register } from './register';

/** A log entry. */
export class Log extends ModelStorageBase {
  static override database = LOG;
  static override schema: Schema = {
    level: { type: String },
    logger: { type: String },
    clientTime: { type: String },
    message: { type: String, encrypt: true },
  };
}

export class Logs extends StorageCollection<Log> {
  static {
    this.prototype.model = Log;
  }

  /** Entries that were written under another device key must not hide the rest of the log. */
  override fetch(options: object = {}): any {
    return super.fetch({ onExceptionKeepOriginal: true, ...options });
  }
}

register(Log, Logs);

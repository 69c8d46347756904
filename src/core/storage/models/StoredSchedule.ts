import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** What the scheduling of a diary has to remember between two starts. */
export class StoredSchedule extends ModelStorageBase {
  static override schema: Schema = {
    scheduleId: { type: String, required: true },
  };
}

export class StoredSchedules extends StorageCollection<StoredSchedule> {
  static {
    this.prototype.model = StoredSchedule;
  }
}

register(StoredSchedule, StoredSchedules);

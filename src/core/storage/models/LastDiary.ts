import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** When a questionnaire was last started. */
export class LastDiary extends ModelStorageBase {
  static override schema: Schema = {
    questionnaire_id: { type: String, required: true },
    /** By the local clock of that moment, so that the day stays the same wherever the device goes. */
    lastStartedDate: { type: String },
    /** The signature ids of the latest forms. */
    forms: { type: Array },
  };
}

export class LastDiaries extends StorageCollection<LastDiary> {
  static {
    this.prototype.model = LastDiary;
  }
}

register(LastDiary, LastDiaries);

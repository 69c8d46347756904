import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** When a questionnaire was last started. */
export class LastDiary extends ModelStorageBase {
  static override schema: Schema = {
    questionnaire_id: { type: String, required: true },
    lastStartedDate: { type: String },
    /** The calendar day of that start, where the device was then. Records of earlier versions have none. */
    startedDay: { type: String },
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

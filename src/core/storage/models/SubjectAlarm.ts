import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** The time that the patient chose for an alarm. The id is the alarm's. */
export class SubjectAlarm extends ModelStorageBase {
  static override schema: Schema = {
    id: { type: Number },
    /** HH:MM */
    time: { type: String, required: true },
  };
}

export class SubjectAlarms extends StorageCollection<SubjectAlarm> {
  static {
    this.prototype.model = SubjectAlarm;
  }
}

register(SubjectAlarm, SubjectAlarms);

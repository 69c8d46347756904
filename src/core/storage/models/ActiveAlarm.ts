import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** An alarm that is set on the device. */
export class ActiveAlarm extends ModelStorageBase {
  static override schema: Schema = {
    id: { type: Number },
    /** once, or an interval */
    repeat: { type: String },
    scheduleId: { type: String },
  };
}

export class ActiveAlarms extends StorageCollection<ActiveAlarm> {
  static {
    this.prototype.model = ActiveAlarm;
  }
}

register(ActiveAlarm, ActiveAlarms);

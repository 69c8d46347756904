import { QV } from '@/application';
import { ModelStorageBase } from '@/core/storage/ModelStorageBase';

/** A device update acknowledgement that a subject still owes. */
export class PendingDUA extends ModelStorageBase {
  static override schema = {
    krpt: { type: String, required: true, encrypt: true },
    dateTime: { type: String, required: true, encrypt: true },
  };
}

QV.Model.PendingDUA = PendingDUA;

/*
 * Defines the stored collection of `PendingDUA` models and publishes it on the shared
 * `QV.Collection`.
 */
import { QV } from '@/application';
import { StorageCollection } from '@/core/storage/StorageCollection';
import { PendingDUA } from '../models/PendingDUA';

export class PendingDUAs extends StorageCollection<PendingDUA> {
  static {
    this.prototype.model = PendingDUA;
  }
}

QV.Collection.PendingDUAs = PendingDUAs;

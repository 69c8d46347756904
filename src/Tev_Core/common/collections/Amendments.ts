/*
 * Defines the stored collection of `Amendment` models and publishes it on the shared
 * `QV.Collection`.
 */
import { QV } from '@/application';
import { StorageCollection } from '@/core/storage/StorageCollection';
import { Amendment } from '../models/Amendment';

export class Amendments extends StorageCollection<Amendment> {
  static {
    this.prototype.model = Amendment;
  }
}

QV.Collection.Amendments = Amendments;

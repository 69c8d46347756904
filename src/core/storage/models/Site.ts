/*
 * Describes the stored site record, with each declared field encrypted, and registers it and its
 * collection under their class names, so that other code can look them up there.
 */
import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** The trial site that gave out the device. */
export class Site extends ModelStorageBase {
  static override schema: Schema = {
    site_id: { type: String, encrypt: true },
    siteCode: { type: String, encrypt: true },
    countryCode: { type: String, encrypt: true },
    krdom: { type: String, encrypt: true },
  };
}

export class Sites extends StorageCollection<Site> {
  static {
    this.prototype.model = Site;
  }
}

register(Site, Sites);

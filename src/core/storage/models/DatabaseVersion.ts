import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** The version that the stored records have been brought up to. */
export class DatabaseVersion extends ModelStorageBase {
  static override schema: Schema = {
    version: { type: Number, required: true },
  };
}

export class DatabaseVersions extends StorageCollection<DatabaseVersion> {
  static {
    this.prototype.model = DatabaseVersion;
  }
}

register(DatabaseVersion, DatabaseVersions);

import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** Someone who may sign in. */
export class User extends ModelStorageBase {
  static override schema: Schema = {
    username: { type: String, required: true, encrypt: true },
    language: { type: String, encrypt: true },
    password: { type: String, encrypt: true },
    salt: { type: String, encrypt: true },
    secretQuestion: { type: String, encrypt: true },
    secretAnswer: { type: String, encrypt: true },
    role: { type: String, encrypt: true },
    active: { type: Number },
    userType: { type: String, encrypt: true },
    syncValue: { type: String, encrypt: true },
    /** The back end's name for the user. */
    userKey: { type: String, encrypt: true },
    /** When the record was last changed, and the change that the back end has; both in milliseconds. */
    updated: { type: Number },
    synced: { type: Number },
    /** The user is to choose a password of her own. */
    temporaryPassword: { type: Boolean },
  };
}

export class Users extends StorageCollection<User> {
  /** Exchanges the users with the back end; provided by the session. */
  declare syncUsers: () => Promise<void>;

  static {
    Object.assign(this.prototype, { model: User, isEssential: true });
  }
}

register(User, Users);

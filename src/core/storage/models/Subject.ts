/*
 * Describes the stored subject, with each declared field encrypted, and registers it together with
 * its collection.
 */
import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** The patient of this device. */
export class Subject extends ModelStorageBase {
  /**
   * Encryption works on JSON text, so a `phase` of 10 is read back as a number.
   */
  static override schema: Schema = {
    subject_id: { type: String, encrypt: true },
    subject_number: { type: String, encrypt: true },
    krpt: { type: String, encrypt: true },
    initials: { type: String, encrypt: true },
    device_id: { type: String, encrypt: true },
    phase: { type: Number, encrypt: true },
    phaseStartDateTZOffset: { type: String, encrypt: true },
    activationDate: { type: String, encrypt: true },
    enrollmentDate: { type: String, encrypt: true },
    /** the protocol's code */
    custom10: { encrypt: true },
    isDuplicate: { encrypt: true },
    setupCode: { type: String, encrypt: true },
  };
}

export class Subjects extends StorageCollection<Subject> {
  static {
    // These sit on the prototype because class fields would be set only after the parent
    // constructor has run.
    Object.assign(this.prototype, { model: Subject, isEssential: true });
  }
}

register(Subject, Subjects);

/*
 * Describes how an answer is stored. The fields that tie it to its form and question stay
 * unencrypted, so that `answersOf` can query by `dashboardId`.
 */
import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** One answer of a form. */
export class Answer extends ModelStorageBase {
  /**
   * `localOnly` has no type, so it takes any value; `saveForm` drops answers where it is truthy.
   */
  static override schema: Schema = {
    dashboardId: { type: Number },
    questionnaire_id: { type: String },
    question_id: { type: String },
    instance_ordinal: { type: Number },
    OQ_Alias: { type: String },
    IG: { type: String },
    IGR: { type: Number },
    IT: { type: String },
    localOnly: {},
    subject_id: { type: String, encrypt: true },
    response: { type: String, encrypt: true },
  };
}

export class Answers extends StorageCollection<Answer> {
  static {
    this.prototype.model = Answer;
  }
}

register(Answer, Answers);

import { ModelStorageBase } from '../ModelStorageBase';
import { StorageCollection } from '../StorageCollection';
import type { Schema } from '../schema';
import { register } from './register';

/** A completed form: its own fields, without the answers. */
export class Dashboard extends ModelStorageBase {
  static override schema: Schema = {
    questionnaire_id: { type: String },
    SU: { type: String },
    instance_ordinal: { type: Number },
    diary_id: { type: Number },
    started: { type: String },
    completed: { type: String },
    completed_tz_offset: {},
    /** the portal's code */
    time_zone: { type: Number },
    report_date: { type: String },
    study_version: { type: String },
    battery_level: {},
    /** The ids of the form's answers, so that they are found without reading those of all forms. */
    answerIds: { type: Array },
    /** The start by the local clock of that moment. An open window of an earlier version takes it for encrypted. */
    startedLocal: { type: String, encrypt: true },
    user_id: { encrypt: true },
    subject_id: { type: String, encrypt: true },
    device_id: { type: String, encrypt: true },
    krpt: { type: String, encrypt: true },
    phase: { type: Number, encrypt: true },
    phaseStartDateTZOffset: { type: String, encrypt: true },
    ink: { type: String, encrypt: true },
    sig_id: { type: String, encrypt: true },
    responsibleParty: { type: String, encrypt: true },
  };
}

export class Dashboards extends StorageCollection<Dashboard> {
  static {
    this.prototype.model = Dashboard;
  }
}

register(Dashboard, Dashboards);

import type Backbone from 'backbone';
import { QV } from '@/application';
import { convertToDate } from '../dates';
import { COOL } from '../registry';
import { CurrentContext, findRole } from '../session';
import { timeZoneCode } from '../session/timeZones';
import { lStorage } from '../storage/lStorage';
import { Answer } from '../storage/models/Answer';
import { Dashboard } from '../storage/models/Dashboard';
import { AFFIDAVIT } from './affidavit';
import type { BaseQuestionnaireView } from './BaseQuestionnaireView';
import type { SignedForm } from './unsavedForms';

/** The record of a form that somebody starts to fill in now. */
export function startForm({ id, model, subject }: BaseQuestionnaireView): Dashboard {
  const now = new Date();
  const form = new Dashboard({
    ...subjectFields(subject),
    user_id: QV.security.activeUser?.id,
    device_id: lStorage.getItem('deviceId') || lStorage.getItem('IMEI') || subject?.get('device_id'),
    questionnaire_id: id,
    SU: model.get('SU'),
    instance_ordinal: 1,
    started: now.ISOStamp(),
    report_date: convertToDate(now),
    study_version: QV.StudyDesign.studyVersion,
    ink: '',
    responsibleParty: lStorage.getItem('studyDbName'),
  });
  // Asked for in good time: a form never waits for the battery when it is stored.
  QV.Wrapper.Utils.getBatteryLevel?.((battery_level: unknown) => form.set({ battery_level }));
  return form;
}

const subjectFields = (subject?: Backbone.Model | null): object =>
  Object.fromEntries(
    ['subject_id', 'krpt', 'phase', 'phaseStartDateTZOffset'].map((name) => [name, subject?.get(name)]),
  );

/** Ends the form and gathers all that is stored with it. */
export async function finishForm(view: BaseQuestionnaireView): Promise<SignedForm> {
  const { data, subject } = view;
  const dashboard = data.dashboard as Dashboard;
  const now = new Date();
  dashboard.set({
    completed: now.ISOStamp(),
    completed_tz_offset: now.getOffset(),
    time_zone: timeZoneCode(),
    diary_id: Number(`${now.getTime()}${now.getMilliseconds()}`),
    sig_id: await COOL.new('SigIdManager').generateSigId(now),
    ink: data.ink ? JSON.stringify(data.ink) : '',
    ...data.newPhase,
  });
  const answers = [...view.answers.models, ...confirmation(view), ...author()] as Answer[];
  const shared = {
    questionnaire_id: view.id,
    subject_id: dashboard.get('subject_id'),
    instance_ordinal: dashboard.get('instance_ordinal'),
  };
  const given = answers.filter((answer) => (answer.get('response') ?? null) !== null);
  for (const answer of given) answer.set(shared);
  return { dashboard, answers: given, changesPhase: Boolean(subject && data.newPhase) };
}

function confirmation({ affidavit }: BaseQuestionnaireView): Answer[] {
  return affidavit ? [new Answer({ question_id: AFFIDAVIT, response: '1', OQ_Alias: affidavit.krSig })] : [];
}

/** In which role the form was filled in. */
function author(): Answer[] {
  const item = QV.StudyDesign.lastDiaryRole;
  const response = findRole(CurrentContext().role)?.get('lastDiaryRoleCode');
  if (!item || response === undefined) return [];
  const { IG, IT } = item;
  return [new Answer({ question_id: IT, response, IG, IGR: 0, IT, OQ_Alias: `${IG}.0.${IT}` })];
}

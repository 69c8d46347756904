import type Backbone from 'backbone';
import { QV } from '@/application';
import { convertToDate, timeStamp } from '../dates';
import { COOL } from '../registry';
import { CurrentContext, findRole } from '../session';
import { timeZoneCode } from '../session/timeZones';
import { lStorage } from '../storage/lStorage';
import { Answer } from '../storage/models/Answer';
import { Dashboard } from '../storage/models/Dashboard';
import { AFFIDAVIT } from './affidavit';
import type { BaseQuestionnaireView } from './BaseQuestionnaireView';
import type { SignedForm } from './unsavedForms';

/** What every form says of where it comes from and when it was begun. */
export const originOf = (subject: Backbone.Model | null | undefined, started: Date) => ({
  subject_id: subject?.get('subject_id'),
  krpt: subject?.get('krpt'),
  phase: subject?.get('phase'),
  phaseStartDateTZOffset: subject?.get('phaseStartDateTZOffset'),
  device_id: lStorage.getItem('deviceId') || lStorage.getItem('IMEI') || subject?.get('device_id'),
  started: started.ISOStamp(),
  report_date: convertToDate(started),
  study_version: QV.StudyDesign.studyVersion,
  ink: '',
  responsibleParty: lStorage.getItem('studyDbName'),
});

/** What names a form and its end. The portal's number is the time with its milliseconds once more. */
export const endAt = async (time: Date) => ({
  completed: time.ISOStamp(),
  completed_tz_offset: time.getOffset(),
  diary_id: Number(`${time.getTime()}${time.getMilliseconds()}`),
  sig_id: await COOL.new('SigIdManager').generateSigId(time),
});

/** The record of a form that somebody starts to fill in now. */
export function startForm({ id, model, subject }: BaseQuestionnaireView): Dashboard {
  const now = new Date();
  const form = new Dashboard({
    ...originOf(subject, now),
    startedLocal: timeStamp(now),
    user_id: QV.security.activeUser?.id,
    questionnaire_id: id,
    SU: model.get('SU'),
    instance_ordinal: 1,
  });
  // Asked for in good time: a form never waits for the battery when it is stored.
  QV.Wrapper.Utils.getBatteryLevel?.((battery_level: unknown) => form.set({ battery_level }));
  return form;
}

/** Ends the form and gathers all that is stored with it. */
export async function finishForm(view: BaseQuestionnaireView): Promise<SignedForm> {
  const { data, subject } = view;
  const dashboard = data.dashboard as Dashboard;
  dashboard.set({
    ...(await endAt(new Date())),
    time_zone: timeZoneCode(),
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

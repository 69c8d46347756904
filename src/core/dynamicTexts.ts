import { QV } from '@/application';
import { CurrentContext, CurrentSubject, getCurrentProtocol } from './session';
import { storedSite } from './session/storedSite';
import { dynamicText, escapeHtml, getText } from './text';

type Value = unknown | Promise<unknown>;

/** Codes and names come from the back end or from a person, so they go into texts escaped. */
const plain = (id: string, read: () => Value, example: string) => ({
  id,
  evaluate: async () => escapeHtml(await read()),
  screenshots: { values: [example] },
});

const siteCode = (): string => storedSite().siteCode ?? '';
const patientCode = async (): Promise<string> => (await CurrentSubject.getSubject())?.get('subject_id') ?? '';

const today = (): string =>
  new Intl.DateTimeFormat(CurrentContext().langLoc, { dateStyle: 'long' }).format(new Date());

/** A diary says its own title; elsewhere there is none. */
function questionnaireTitle(): Value {
  const { id, model } = QV.Data.Questionnaire ?? {};
  const key = model?.get('displayName');
  return key ? getText({ namespace: id, key }) : '';
}

/** Nothing here uses visits or measuring devices, whose texts share the core's bundles. */
const unused = ['getVisitName', 'startDate', 'endDate', 'vortiqDeviceName', 'vortiqSerialNumber'];

dynamicText.add([
  plain('appHeader', () => QV.appName, 'Mivora App'),
  plain('currentDate', today, '5 March 2026'),
  plain('clinicalTrial', () => `${QV.StudyDesign.clientName} ${getCurrentProtocol()}`, 'Velmarch 5291-0006'),
  plain('studyAlias', () => getCurrentProtocol(), '5291-0006'),
  plain('getSiteCodeForSubject', siteCode, '0001'),
  plain('getParticipantCodeForSubject', patientCode, '0001-001'),
  plain('getParticipantCode', patientCode, '0001-001'),
  plain('getActiveUserName', () => QV.security.activeUser?.get('username'), 'Site User'),
  { id: 'questionnaireTitle', evaluate: questionnaireTitle },
  { id: 'showPatientInitials', evaluate: () => 'patient-initials' },
  ...unused.map((id) => ({ id, evaluate: () => '' })),
]);

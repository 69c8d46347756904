/*
 * Sets up a small study with one diary and works it through the page as a user would. Importing it
 * also registers hooks: before each test they open the database and set up the study and a saved
 * subject, and afterwards they undo mocks, rules, the open diary and the stored records. A test
 * calls open first, since tick needs a drawn screen and next acts on the view in
 * QV.Data.Questionnaire.
 */
import Backbone from 'backbone';
import { afterEach, beforeEach, vi } from 'vitest';
import { QV } from '@/application';
import { Banner } from '../messages';
import { COOL } from '../registry';
import { Ruvex } from '../rules';
import { CurrentContext } from '../session';
import { dataAccess } from '../storage/dataAccess';
import { Answers } from '../storage/models/Answer';
import { Dashboards } from '../storage/models/Dashboard';
import { LastDiaries } from '../storage/models/LastDiary';
import { Subject, Subjects } from '../storage/models/Subject';
import { Transmissions } from '../storage/models/Transmission';
import { strings } from '../text';
import { PageView } from '../views/PageView';
import { openQuestionnaire, type QuestionnaireView } from './index';
import '../schedule';
import '../widgets';

/** Stands in for the dashboard. */
export class Home extends PageView {}
// Leaving a diary navigates to the dashboard, so a test knows that a diary is over when this view
// is on display.
COOL.add('DashboardView', Home);

/**
 * Position 0 is YES with "1" and position 1 is NO with "0". The extra fields come last and so win
 * over the defaults.
 */
const choice = (id: string, extra: object = {}) => ({
  id,
  IG: 'DIARY',
  IT: `${id}_IT`,
  text: [`${id}_TEXT`],
  widget: {
    id: `${id}_W`,
    type: 'RadioButton',
    answers: [
      { text: 'YES', value: '1' },
      { text: 'NO', value: '0' },
    ],
  },
  ...extra,
});

/**
 * Every question is mandatory, but one without a widget, such as INTRO_Q, doesn't hold up Next.
 */
const screen = (id: string, ...questions: string[]) => ({
  id,
  className: id,
  questions: questions.map((question) => ({ id: question, mandatory: true })),
});

export const diary = {
  id: 'DIARY',
  SU: 'DIARY',
  displayName: 'DISPLAY_NAME',
  screens: ['INTRO', 'PAIN', 'DETAILS', 'LAST'],
  branches: [{ branchFrom: 'PAIN', branchTo: 'LAST', branchFunction: 'noPain' }],
  initialScreen: [],
};

export const rules: string[] = [];
/** Lets a study's rule answer a trigger until the test has ended. */
export const rule = (trigger: string, action: any, salience?: number) => {
  // The list's length keeps ids apart: two rules for one trigger as the first entries end in 0 and
  // 1.
  rules.push(`${trigger}${rules.length}`);
  Ruvex.rules.add({ id: rules.at(-1)!, trigger, salience, resolve: [{ action }] });
};

/**
 * Importers see the current value of this binding, so each test gets the subject made just before
 * it.
 */
export let subject: Subject;

beforeEach(async () => {
  vi.spyOn(window, 'scrollTo').mockReturnValue(undefined);
  await dataAccess.open();
  QV.Preferred = { language: 'en', locale: 'US' };
  strings.addLanguageResources({
    namespace: 'DIARY',
    language: 'en',
    locale: 'US',
    resources: { DISPLAY_NAME: 'My diary', PAIN_Q_TEXT: 'Any <b>pain</b>?' },
  });
  // Built anew for each test, so a test may change it, as one does with the termination phase.
  QV.StudyDesign = {
    studyVersion: '1.2',
    sessionTimeout: 60,
    questionnaireTimeout: 30,
    lastDiaryRole: { IG: 'CG', IT: 'MVXRole' },
    questionnaires: new Backbone.Collection([diary]),
    roles: new Backbone.Collection([
      { id: 'subject', lastDiaryRoleCode: 3, defaultAffidavit: 'TICK' },
    ]) as any,
    affidavits: [
      {
        id: 'TICK',
        text: ['HELP', 'CONFIRM'],
        templates: { question: 'AffidavitText' },
        krSig: 'SIGNED',
        widget: { id: 'A_W', type: 'CheckBox', answers: [{ text: 'OK', value: '0' }] },
      },
    ],
    screens: [
      screen('INTRO', 'INTRO_Q'),
      screen('PAIN', 'PAIN_Q'),
      screen('DETAILS', 'DETAILS_Q', 'NOTE_Q'),
      screen('LAST', 'LAST_Q'),
    ],
    questions: [
      { id: 'INTRO_Q', text: 'INTRO_TEXT' },
      choice('PAIN_Q'),
      choice('DETAILS_Q'),
      choice('NOTE_Q', { localOnly: true }),
      choice('LAST_Q'),
    ],
  } as any;
  // Without an answer the comparison is false, and the diary goes on to DETAILS.
  QV.Branching.branchFunctions.noPain = async (_branch: object, view: QuestionnaireView) =>
    view.queryAnswersByID('PAIN_Q')[0]?.get('response') === '0';
  CurrentContext().role = 'subject';
  subject = new Subject({ subject_id: '007', krpt: 'KR', phase: 10 });
  await subject.save();
  QV.schedule.subject = subject;
});

afterEach(async () => {
  vi.restoreAllMocks();
  // splice(0) hands over the ids and empties the list in one step, so the next test starts without
  // rules.
  for (const id of rules.splice(0)) Ruvex.rules.remove(id);
  const view = QV.Data.Questionnaire;
  if (view) {
    // Otherwise remove() would only detach the view and leave its guard, its timeout and
    // QV.Data.Questionnaire in place.
    view.completing = false;
    view.remove();
  }
  for (const Stored of [Answers, Dashboards, Transmissions, LastDiaries, Subjects])
    await new Stored().clear();
  Banner.closeAll();
});

export const open = async (): Promise<QuestionnaireView> => {
  await openQuestionnaire('DIARY');
  return QV.Data.Questionnaire;
};
export const element = (selector: string) => document.querySelector<any>(selector);
/**
 * Positions count the inputs of the whole screen, over all its questions. The screen must already
 * be drawn, or there is nothing to click and the call throws.
 */
export const tick = (screenId: string, position = 0) =>
  document.querySelectorAll<HTMLInputElement>(`.screen.${screenId} input`)[position].click();
export const next = () => QV.Data.Questionnaire.next();

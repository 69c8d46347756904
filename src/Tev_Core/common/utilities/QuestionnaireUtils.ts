/*
 * Gives access to the questionnaire that is open, its Dashboard record and its answers, starting
 * from the global `QV.Data.Questionnaire`. The functions that fetch the view and the record log
 * and throw when there is nothing to give; the property and attribute helpers built on them catch
 * that, log it again and give undefined. Record ids are counted in a field kept on the view
 * itself. The closing statement also puts the functions on `Tev.QuestionnaireUtils`.
 */
import { QV } from '@/application';
import { buildOrbantaFormat, convertToDate, timeStamp, zeroPad } from '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { Answer } from '@/core/storage/models/Answer';
import { Dashboard } from '@/core/storage/models/Dashboard';
import { TrainerData } from '@/trainer/mivora/TrainerData';
import { Tev } from '../Tev';
import { isValidDate, parseLocalDate } from './DateTimeUtils';
import { isScreenshotMode } from './deviceStatusUtils';

const logger = new Logger('Tev.QuestionnaireUtils');
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

type AnyQuestionnaireView = BaseQuestionnaireView & Record<string, any>;

/**
 * Logs, then returns the error instead of throwing it, so that callers write `throw refuse(...)`
 * and the compiler knows that the code after it isn't reached.
 */
function refuse(message: string): Error {
  logger.error(message);
  return new Error(message);
}

/** The view of the open questionnaire, also while it is being completed. */
export function getQuestionnaireView(): AnyQuestionnaireView {
  const open = QV.Data.Questionnaire;
  if (!open) throw refuse('QuestionnaireView does NOT exist.');
  // The global may be the view itself or an object holding it under `questionnaire`; either one
  // passes.
  const isQuestionnaire = [open, open.questionnaire].some((view) => view instanceof BaseQuestionnaireView);
  if (!isQuestionnaire) throw refuse('QuestionnaireView is NOT an instance of BaseQuestionnaireView.');
  return open.questionnaire ?? open;
}

/**
 * Doesn't throw when the view is missing: the error is logged, then the undefined value is logged
 * as well. A property that holds null, 0 or an empty string is returned without a message.
 */
export function getQuestionnaireViewProperty(name: string): any {
  let value: unknown;
  try {
    value = getQuestionnaireView()[name];
  } catch (error) {
    logger.error(`Unable to retrieve "${name}" from QuestionnaireView. `, error);
  }
  if (value === undefined) logger.error(`"${name}" is undefined in QuestionnaireView. `);
  return value;
}

/** Stands in for the form's record while screenshots are taken. It is never stored. */
function placeholderForm(): Dashboard {
  // A questionnaire must be open even for a placeholder; without one this throws.
  const { id, model } = getQuestionnaireView();
  const { subject_id, device_id, phase } = TrainerData.Configs.defaults;
  // One moment serves the start, the report date and the offset, so they can't fall on different
  // days around midnight.
  const now = new Date();
  return new Dashboard({
    user_id: '1',
    subject_id,
    device_id,
    questionnaire_id: id,
    SU: model.get('SU'),
    instance_ordinal: 1,
    started: now.ISOStamp(),
    report_date: convertToDate(now),
    phase,
    phaseStartDateTZOffset: timeStamp(now),
    study_version: QV.StudyDesign.studyVersion,
    ink: '',
    sig_id: convertToDate(now),
  });
}

/** The record of the form that is being filled in. */
export function getDashboardModel(): any {
  // Screenshot mode takes precedence over the record of an open form. Values set on the
  // placeholder are lost, since the next call builds another.
  const form = isScreenshotMode() ? placeholderForm() : QV.Data.Questionnaire?.data?.dashboard;
  if (form) return form;
  throw refuse(
    'Unable to get Dashboard Model! Dashboard Model is only available in an active questionnaire.',
  );
}

/**
 * A required attribute that is undefined raises an error that is caught right here, so the flag
 * changes what is logged and not what is returned. Null counts as a value.
 */
export function getDashboardAttribute(name: string, isRequired = false): any {
  try {
    const value = getDashboardModel().get(name);
    if (isRequired && value === undefined) {
      throw new Error(`"${name}" attribute not defined in Dashboard model.`);
    }
    return value;
  } catch (error) {
    logger.error(`Unable able to retrieved "${name}" attribute from Dashboard model. `, error);
  }
}

/**
 * Gives what the model's `set` returns, or undefined after a failure, which is logged and not
 * thrown. Callers that must know whether the value was set have to look at the result.
 */
export function setDashboardAttribute(name: string, value: unknown): any {
  try {
    return getDashboardModel().set(name, value);
  } catch (error) {
    logger.error(`Unable able to set "${name}" attribute from Dashboard model. `, error);
  }
}

export const getQuestionnaireID = (): string | undefined => getQuestionnaireViewProperty('id');

export const getScreenStack = (): string[] | undefined => getQuestionnaireViewProperty('screenStack');

/** The day that the form reports on; today when it has none. */
export function getReportDate(): Date {
  // Asked for as required, so a missing date leaves an error in the log although today takes its
  // place.
  const day: string | undefined = getDashboardAttribute('report_date', true);
  // The text is read as local midnight. `new Date('2020-03-05')` would mean midnight UTC, which is
  // still 4 March in zones west of Greenwich.
  return day === undefined ? new Date() : parseLocalDate(day);
}

/**
 * Keeps the day and drops the time: 5 March 2020 at 23:59 is stored as "2020-03-05".
 */
export function setReportDate(date: Date): void {
  setDashboardAttribute('report_date', convertToDate(date));
}

/**
 * A missing start gives an invalid Date and no exception, so callers have to check the result, as
 * generateNextRecordID does.
 */
export const getReportStartDateTime = (): Date => new Date(getDashboardAttribute('started', true));

/** An id that no other record made during this form has. It counts on from the form's start time. */
export function generateNextRecordID(prependSubjectID = false): string {
  const view = getQuestionnaireView();
  // The counter lives on the view, so another view begins again from its own start. A form started
  // at 2020-01-01T10:00:00Z gives 1577872800000 first, then 1577872800001.
  if (view._recordIDCounter === undefined) {
    const started = getReportStartDateTime();
    // An invalid start would make the counter NaN, and adding 1 leaves it NaN, so every id would
    // be the same; the current time is used instead.
    view._recordIDCounter = (isValidDate(started) ? started : new Date()).getTime();
  } else view._recordIDCounter += 1;
  // Joined as text and not added up. Without a subject or a subject number the id goes out
  // unprefixed.
  const prefix = (prependSubjectID && view.subject?.get('subject_number')) || '';
  return `${prefix}${view._recordIDCounter}`;
}

/** Values of a date library are read through their English text. */
const toDate = (date: unknown): Date => (date instanceof Date ? date : new Date(String(date)));

export const buildOrbantaDateTimeFormat = (date: unknown): string => buildOrbantaFormat(toDate(date));

/** The back-office portal's date, "05 Mar 2020" in every language. */
export function buildOrbantaDateFormat(date: unknown): string {
  const day = toDate(date);
  // getMonth counts from 0, as the list does: month 11 is "Dec", and day 9 is padded to "09".
  return `${zeroPad(day.getDate(), 2)} ${MONTHS[day.getMonth()]} ${day.getFullYear()}`;
}

interface Sysvar {
  view?: any;
  questionnaire_id?: string;
  IG?: string;
  sysvar?: string;
  response?: unknown;
}

/** Adds a system variable to the answers of a form. */
export function addSysvar(parameters: Sysvar = {}): true {
  const sysvarLogger = new Logger('Tev.QuestionnaireUitls.addSysvar');
  if (!parameters.view) {
    sysvarLogger.info('View not supplied, assuming current view.');
    // This writes into the caller's own object, so one that is used again keeps the view found the
    // first time.
    parameters.view = QV.router.view();
  }
  // Unwraps an object that holds the view under `questionnaire`. A missing view passes through as
  // undefined and is reported below.
  parameters.view = parameters.view?.questionnaire ?? parameters.view;
  const { view, IG, sysvar, response } = parameters;
  const questionnaire_id = parameters.questionnaire_id || view?.id;
  // All conditions are worked out before anything is refused, so one failure names every problem.
  // A response of 0, false or an empty string is accepted, while an empty IG or sysvar is not.
  const problems: Array<[isProblem: boolean, message: string]> = [
    [!(view instanceof BaseQuestionnaireView), 'View is not a questionnaire, unable to add sysvar'],
    [!questionnaire_id, 'Unable to determine questionnaire id'],
    [!IG, 'No IG supplied'],
    [!sysvar, 'No sysvar supplied'],
    [response === undefined || response === null, 'No response supplied'],
  ];
  const errorMessages = problems.filter(([isProblem]) => isProblem).map(([, message]) => message);
  if (errorMessages.length > 0) {
    sysvarLogger.error('Attempt failed to insert a sysvar.', { errorMessages });
    throw new Error('Attempt failed to insert a sysvar.');
  }
  const answer = new Answer({
    response,
    OQ_Alias: `${IG}.${sysvar}`,
    questionnaire_id,
    question_id: 'SYSVAR',
  });
  const { dashboard } = view.data;
  // A view without a form record still gets the answer, just without the link to a form.
  if (dashboard) {
    const instance_ordinal = dashboard.get('instance_ordinal');
    // Spreading undefined or 0 adds nothing, so the ordinal is left off the answer when the form
    // has none.
    answer.set({ dashboardId: dashboard.id, ...(instance_ordinal && { instance_ordinal }) });
  }
  view.data.answers.add(answer);
  return true;
}

Object.assign(Tev.QuestionnaireUtils, {
  getQuestionnaireView,
  getQuestionnaireViewProperty,
  getDashboardModel,
  getDashboardAttribute,
  setDashboardAttribute,
  getQuestionnaireID,
  getScreenStack,
  getReportDate,
  setReportDate,
  getReportStartDateTime,
  generateNextRecordID,
  buildOrbantaDateTimeFormat,
  buildOrbantaDateFormat,
  addSysvar,
});

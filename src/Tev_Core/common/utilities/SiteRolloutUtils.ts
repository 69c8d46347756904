import { QV } from '@/application';
import { buildOrbantaFormat } from '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { endAt, originOf } from '@/core/questionnaire/formRecord';
import { sendingOf } from '@/core/storage/forms';
import { Answer } from '@/core/storage/models/Answer';
import { Dashboard } from '@/core/storage/models/Dashboard';
import { FAILED, Transmission } from '@/core/storage/models/Transmission';
import { reserveIds, saveTogether } from '@/core/storage/saveTogether';
import { Tev } from '../Tev';
import { getCollection } from './CollectionModelUtils';
import { isScreenshotMode, isTrainer } from './deviceStatusUtils';

const logger = new Logger('Tev.SiteRolloutUtils');

/** An answer of a form that the device makes itself. */
export interface FormResponse {
  IG: string;
  IT: string;
  value: string;
  IGR?: number;
}

interface ActiveOptions {
  targetDateTime?: Date;
  trainerModeDefaultStatus?: boolean;
  screenshotModeDefaultStatus?: boolean;
}

/** The stored amendment with this id. */
export async function getModel(amendmentID: string): Promise<any> {
  try {
    return (await getCollection('Amendments')).findWhere({ ID: amendmentID });
  } catch (error) {
    logger.error(`Failed to fetch Amendment model for Amendment ID: ${amendmentID}`, error);
  }
}

const midnightOf = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), date.getDate());

/** Whether an amendment has taken effect at the site; amendments take effect for a whole day. */
export async function isAmendmentActive(
  amendmentID: string,
  options: ActiveOptions = {},
): Promise<boolean | undefined> {
  const { targetDateTime, trainerModeDefaultStatus = true, screenshotModeDefaultStatus = true } = options;
  try {
    const enableDT = (await getModel(amendmentID))?.get('enableDT');
    if (isTrainer() && trainerModeDefaultStatus) return true;
    if (isScreenshotMode() && screenshotModeDefaultStatus) return true;
    if (!enableDT) return false;
    return midnightOf(new Date(enableDT)) <= (targetDateTime ?? midnightOf(new Date()));
  } catch (error) {
    logger.error(`Fail to determine amendment active status for Amendment ID: ${amendmentID}`, error);
  }
}

const batteryLevel = (): Promise<string | null> =>
  new Promise((resolve) => QV.Wrapper.Utils.getBatteryLevel(resolve));

async function formRecord(subject: any, questionnaire_id: string, SU: string, date: Date) {
  return new Dashboard({
    ...originOf(subject, date),
    ...(await endAt(date)),
    user_id: '',
    questionnaire_id,
    SU,
    battery_level: await batteryLevel(),
  });
}

function answerRecords(subject: any, form: Dashboard, responses: FormResponse[]): Answer[] {
  const given = responses
    .filter(({ value, IG, IT }) => value && IG && IT)
    .map(({ value, IG, IT, IGR = 0 }) => [IT, value, [IG, IGR, IT].join('.')]);
  return [
    ...given,
    ['AFFIDAVIT', '1', 'CustomAffidavit'],
    ['Protocol', subject.get('custom10'), 'Protocol.0.Protocol'],
  ].map(
    ([question_id, response, OQ_Alias]) =>
      new Answer({
        subject_id: subject.get('subject_id'),
        question_id,
        questionnaire_id: form.get('questionnaire_id'),
        response,
        OQ_Alias,
        dashboardId: form.id,
      }),
  );
}

/**
 * Makes a form without a screen and queues it: the form, its answers and the record that sends it are stored
 * together or not at all. Gives the id of that record, or false after a failure.
 */
export async function generateForm(
  subject: any,
  questionnaireId: string,
  SU: string,
  responses: FormResponse[],
  currentDate = new Date(),
): Promise<number | false> {
  try {
    const form = await formRecord(subject, questionnaireId, SU, currentDate);
    await reserveIds([form]);
    const transmission = new Transmission({
      ...sendingOf(form),
      created: currentDate.getTime(),
      hideCount: false,
      ...(subject.get('isDuplicate') && { status: FAILED }),
    });
    await saveTogether([form, ...answerRecords(subject, form, responses), transmission]);
    return transmission.id as number;
  } catch (error) {
    logger.error('Failed to generate Device Updated Acknowledgement Form', error);
    return false;
  }
}

/** The text of a login that may come as markup. */
const plainText = (markup: string): string =>
  new DOMParser().parseFromString(markup, 'text/html').body.textContent ?? '';

/** What an acknowledgement says about an amendment. */
function acknowledge(amendment: any, index: number): FormResponse[] {
  const { lookupID, ID, enableDT, updateDT, userLogin } = amendment.attributes;
  const portalTime = (text?: string) => (text ? buildOrbantaFormat(new Date(text)) : '');
  const values = {
    AMNDID1N: lookupID,
    AMNDDC1L: ID,
    AMNDDT1S: portalTime(enableDT),
    SUBMIT1S: portalTime(updateDT),
    USRNAM1C: plainText(userLogin ?? ''),
  };
  return Object.entries(values).map(([IT, value]) => ({ IG: 'DUA', IGR: index + 1, IT, value }));
}

/** Makes the form by which a subject's device acknowledges the amendments of its site. */
export async function generateDUAForm(subject: any, currentDate?: Date): Promise<number | false> {
  logger.info('Generate DUA Form');
  const amendments = await getCollection('Amendments');
  return generateForm(subject, 'DUA', 'DUA', amendments.models.flatMap(acknowledge), currentDate);
}

Object.assign(Tev.SiteRolloutUtils, { getModel, isAmendmentActive, generateForm, generateDUAForm });

import { QV } from '@/application';
import TrainerData from '@/trainer/mivora/TrainerData';
import { timeStamp } from '../dates';
import { Logger } from '../log/Logger';
import { fireTrigger } from '../rules';
import { lStorage } from '../storage/lStorage';
import { Site, Sites } from '../storage/models/Site';
import { Subject, Subjects } from '../storage/models/Subject';
import { User, Users } from '../storage/models/User';
import { saveTogether } from '../storage/saveTogether';
import { SECONDS_TO_ANSWER } from '../transmit/connection';
import { type ActivationAnswer, credentials, type WebService, webService } from '../transmit/WebService';
import { CurrentContext } from './Context';
import { CurrentSubject } from './CurrentSubject';
import { hashPassword, newSalt, randomId } from './digests';
import { bindEnvironment, findEnvironment, isActivated } from './environment';
import { explain, SetupProblem } from './SetupProblem';
import { refreshSite } from './storedSite';
import { takenOver } from './userSync';

const logger = new Logger('activation');

/** A clock further off than this would put answers on the wrong day. */
const TOLERATED_TIME_SLIP = 15 * 60_000;

/** Stands in key-value storage until the study's rules have seen the new records. */
const UNFINISHED = 'setupUnfinished';

/** Stands there until the set-up has settled the time zone. */
const ZONE_DUE = 'timeZoneDue';

type DeviceData = Omit<ActivationAnswer, 'token'>;

/** The device keeps this name through all its attempts, so that the service gives it the same answer again. */
function installation(): string {
  const known = lStorage.getItem('installation');
  if (known) return known;
  const created = randomId(16);
  lStorage.setItem('installation', created);
  return created;
}

async function checkClock(service: WebService): Promise<void> {
  if (QV.environment?.checkForTimeSlip === false) return;
  // The real clock, also while a tester has moved the app's.
  const slip = Math.abs((await service.getTime(SECONDS_TO_ANSWER)).getTime() - Date.now());
  if (slip > TOLERATED_TIME_SLIP) throw new SetupProblem('TIMESLIP_ERROR');
}

async function request(setupCode: string): Promise<ActivationAnswer> {
  const name = installation();
  const service = webService();
  try {
    await checkClock(service);
    return await service.activate(setupCode, name);
  } catch (failure) {
    throw failure instanceof SetupProblem ? failure : await explain(failure);
  }
}

function trainerData(): DeviceData {
  const subject = TrainerData.getSingleSubject();
  const site = TrainerData.getSite();
  const salt = newSalt();
  const user = {
    userKey: randomId(),
    username: String(subject.subject_id),
    role: 'subject',
    language: CurrentContext().langLoc,
    password: hashPassword(TrainerData.getPassword(), salt),
    salt,
    active: 1,
    userType: '',
    syncValue: subject.krpt,
  };
  return { deviceId: String(subject.device_id), site, subject, users: [user] };
}

/** Leftovers of an attempt that broke off give way to the new records. */
async function storeRecords(
  { site, subject, users, deviceId }: DeviceData,
  setupCode: string,
): Promise<void> {
  const now = timeStamp(new Date());
  const participant = { phaseStartDateTZOffset: now, activationDate: now, enrollmentDate: now, ...subject };
  await Promise.all([new Sites().clear(), new Subjects().clear(), new Users().clear()]);
  await saveTogether([
    new Site(site),
    new Subject({ ...participant, device_id: deviceId, setupCode }),
    ...users.map((user) => new User(takenOver(user))),
  ]);
  CurrentSubject.clearSubject();
  await refreshSite();
}

/** The participant's key comes last: with it the device counts as activated. */
function storeKeys({ subject, deviceId }: DeviceData): void {
  lStorage.setItem('deviceId', deviceId);
  lStorage.setItem('studyDbName', QV.environment?.studyDbName ?? '');
  lStorage.setItem('mode', localStorage.getItem('isWrapped') ? 'device' : 'web');
  lStorage.setItem(UNFINISHED, 'true');
  lStorage.setItem(ZONE_DUE, 'true');
  localStorage.setItem('krpt', subject.krpt);
}

export const isTimeZoneDue = (): boolean => lStorage.getItem(ZONE_DUE) !== null;
export const timeZoneSettled = (): void => lStorage.removeItem(ZONE_DUE);

/** Lets the study's rules see the new records, now or at the first start after this was interrupted. */
export async function finishActivation(): Promise<void> {
  if (!isActivated() || !lStorage.getItem(UNFINISHED)) return;
  await CurrentContext().refresh();
  await fireTrigger('INSTALL:ModelsInstalled');
  await CurrentContext().refresh();
  lStorage.removeItem(UNFINISHED);
}

async function install(data: DeviceData, setupCode: string): Promise<void> {
  try {
    await storeRecords(data, setupCode);
    storeKeys(data);
    await bindEnvironment();
    await finishActivation();
  } catch (failure) {
    logger.error('The activated device could not be installed', failure);
    throw new SetupProblem('ERROR_AFTER_ACTIVATION_SUCCESSFUL', failure);
  }
}

/**
 * Sets the device up for the participant to whom the code belongs, or for practice with the trainer's code. It
 * rejects with a SetupProblem and may then be called again: whatever broke off is taken up or done anew.
 */
export async function activate(setupCode: string, environmentId: string): Promise<void> {
  if (isActivated()) return finishActivation();
  if (setupCode === QV.StudyDesign.trainerSetupCode) {
    QV.environment = undefined;
    lStorage.removeItem('environment');
    localStorage.setItem('trainer', 'true');
    return install(trainerData(), setupCode);
  }
  localStorage.removeItem('trainer');
  QV.environment = findEnvironment(environmentId);
  if (!QV.environment) throw new SetupProblem('CUSTOM_ENVIRONMENT_USAGE_ERROR');
  const answer = await request(setupCode);
  lStorage.setItem('environment', environmentId);
  credentials.store(answer.token);
  await install(answer, setupCode);
}

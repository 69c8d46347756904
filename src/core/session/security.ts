import type Backbone from 'backbone';
import { QV } from '@/application';
import { Banner } from '../messages/Banner';
import { dismissDialog } from '../messages/DialogView';
import { fireTrigger } from '../rules';
import type { User } from '../storage/models/User';
import { getText } from '../text';
import { AttemptLimit } from './AttemptLimit';
import { CurrentContext } from './Context';
import { CurrentSubject } from './CurrentSubject';
import { bringUpToDate } from './currentUser';
import { hashAnswer } from './digests';
import { checkPassword } from './passwords';
import { refreshSite } from './storedSite';
import { TimeOuts } from './TimeOuts';

type SignInResult = 'signedIn' | 'wrong' | 'locked';

const passwordLimit = new AttemptLimit('password', () => ({
  attempts: QV.StudyDesign.maxLoginAttempts,
  lockout: QV.StudyDesign.lockoutTime,
}));

const answerLimit = new AttemptLimit('answer', () => ({
  attempts: QV.StudyDesign.maxSecurityQuestionAttempts,
  lockout: QV.StudyDesign.lockoutTime,
}));

/** By which wrong tries are counted: a sync may store the user anew, under another id. */
const keyOf = (user: User): string | number => user.get('userKey') ?? user.id;

/** The open diary; on the dashboard the dashboard's own view stands in its place. */
function openDiary(): (Backbone.View & { completing?: boolean }) | undefined {
  const view = QV.Data.Questionnaire;
  return view?.screenStack ? view : undefined;
}

/** Knows who is signed in, and signs out whoever has left the device lying about. */
export class Security extends TimeOuts {
  activeUser?: User;

  isLocked(user: User): boolean {
    return passwordLimit.isLocked(keyOf(user));
  }

  /** Checks a password, whoever is signed in. Too many wrong ones lock the user out for a while. */
  verify(user: User, password: string): Exclude<SignInResult, 'signedIn'> | 'right' {
    return this.judge(passwordLimit, user, checkPassword(password, user));
  }

  /** Checks the answer to the user's security question, which stands in for a forgotten password. */
  verifyAnswer(user: User, answer: string): Exclude<SignInResult, 'signedIn'> | 'right' {
    const stored = user.get('secretAnswer');
    return this.judge(answerLimit, user, Boolean(stored) && hashAnswer(answer) === stored);
  }

  private judge(limit: AttemptLimit, user: User, isRight: boolean): 'right' | 'wrong' | 'locked' {
    if (limit.isLocked(keyOf(user))) return 'locked';
    if (isRight) {
      limit.clear(keyOf(user));
      return 'right';
    }
    limit.fail(keyOf(user));
    return limit.isLocked(keyOf(user)) ? 'locked' : 'wrong';
  }

  /** Lifts a lock, once the user has proved herself in another way. */
  unlock(user: User): void {
    passwordLimit.clear(keyOf(user));
    answerLimit.clear(keyOf(user));
  }

  async login(user: User, password: string): Promise<SignInResult> {
    if (!user.get('active')) return 'wrong';
    const result = this.verify(user, password);
    if (result !== 'right') return result;
    this.startSession(user);
    return 'signedIn';
  }

  private startSession(user: User): void {
    // It was for whoever had the device before, or is out of date.
    Banner.closeLasting();
    this.activeUser = user;
    CurrentContext().role = user.get('role');
    this.setTimeoutLastCheck();
    this.setLastActive();
    this.restartSessionTimeOut();
  }

  /** Brings all that is known of the present people and their site up to what is stored. */
  async refresh(): Promise<void> {
    await Promise.all([
      CurrentContext().refresh(),
      CurrentSubject.refresh(),
      refreshSite(),
      this.activeUser && this.refreshUser(this.activeUser),
    ]);
  }

  private async refreshUser(user: User): Promise<void> {
    if (!(await bringUpToDate(user))) user.set({ active: 0 });
  }

  /** Whom a sync has deactivated or removed may finish the open diary, and no more. */
  isDeactivated(): boolean {
    return this.activeUser !== undefined && !this.activeUser.get('active');
  }

  logout(): void {
    this.pauseSessionTimeOut();
    this.stopQuestionnaireTimeOut();
    this.activeUser = undefined;
    CurrentContext().role = undefined;
  }

  /** A form that is being stored needs its user to the end. */
  protected isRunning(): boolean {
    return this.activeUser !== undefined && !openDiary()?.completing;
  }

  protected async endSession(): Promise<void> {
    this.pauseSessionTimeOut();
    await this.endDiary('SessionTimeout');
    this.logout();
    await QV.router?.navigate('login', { trigger: true, replace: true });
  }

  protected async endQuestionnaire(): Promise<void> {
    await this.endDiary('QuestionnaireTimeout');
    await QV.router?.navigate('dashboard', { trigger: true, replace: true });
  }

  /** The study's rules see the diary before it goes. */
  private async endDiary(reason: 'SessionTimeout' | 'QuestionnaireTimeout'): Promise<void> {
    dismissDialog();
    // The touch that came too late must not set off anything more on the screen that goes.
    QV.router.view()?.el.setAttribute('inert', '');
    (document.activeElement as HTMLElement | null)?.blur();
    const diary = openDiary();
    if (!diary) return;
    await fireTrigger(`QUESTIONNAIRE:${reason}/${diary.id}`, undefined, diary);
    Banner.show({ text: await getText('DIARY_TIMEOUT'), type: 'warning', stays: true });
  }

  protected async warn(): Promise<void> {
    if (openDiary()) Banner.show({ text: await getText('ABANDON_ALERT_MESSAGE'), type: 'warning' });
  }
}

export const security = new Security();

for (const type of ['pointerdown', 'keydown', 'input', 'scroll']) {
  document.addEventListener(type, () => security.noticeActivity(), { capture: true, passive: true });
}

QV.security = security;

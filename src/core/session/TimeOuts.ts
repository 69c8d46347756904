import { QV } from '@/application';
import { setting } from '../setting';

const MINUTE = 60_000;
const TICK = 1000;

const now = (): number => new Date().getTime();

/**
 * Measures how long the user has been idle and how long a diary has been open. The diary's time is summed up
 * between two checks, so that a jump of the clock can be left out of it.
 */
export abstract class TimeOuts {
  private timer?: ReturnType<typeof setInterval>;
  private lastCheck = now();
  private lastActive = now();
  private alerted = false;
  /** Milliseconds since the open diary was opened; absent while none is measured. */
  private diaryTime?: number;

  /** Somebody is signed in, so there is something to end. */
  protected abstract isRunning(): boolean;
  protected abstract endSession(): unknown;
  protected abstract endQuestionnaire(): unknown;
  protected abstract warn(): unknown;

  pauseSessionTimeOut(): void {
    clearInterval(this.timer);
    this.timer = undefined;
  }

  setTimeoutLastCheck(): void {
    this.lastCheck = now();
  }

  setLastActive(): void {
    this.lastActive = now();
    this.alerted = false;
  }

  restartSessionTimeOut(): void {
    this.pauseSessionTimeOut();
    this.timer = setInterval(() => this.check(), TICK);
  }

  startQuestionnaireTimeOut(): void {
    this.setTimeoutLastCheck();
    this.diaryTime = 0;
  }

  stopQuestionnaireTimeOut(): void {
    this.diaryTime = undefined;
  }

  /** A touch after a long pause comes too late: what has run out by then has run out. */
  noticeActivity(): void {
    if (this.timer) this.check();
    this.setLastActive();
  }

  private check(): void {
    const elapsed = now() - this.lastCheck;
    this.setTimeoutLastCheck();
    // A clock that is set back gives nobody more time.
    if (elapsed < 0) this.lastActive += elapsed;
    if (!this.isRunning()) return;
    if (this.diaryTime !== undefined) this.diaryTime += Math.max(0, elapsed);
    const sessionTimeoutAlert = setting('sessionTimeoutAlert');
    const { questionnaireTimeout = 0 } = QV.StudyDesign;
    const idle = now() - this.lastActive;
    if (idle >= setting('sessionTimeout') * MINUTE) this.endSession();
    else if (questionnaireTimeout && (this.diaryTime ?? 0) >= questionnaireTimeout * MINUTE) {
      this.stopQuestionnaireTimeOut();
      this.endQuestionnaire();
    } else if (sessionTimeoutAlert && !this.alerted && idle >= sessionTimeoutAlert * MINUTE) {
      this.alerted = true;
      this.warn();
    }
  }
}

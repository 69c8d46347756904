import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Banner, isConfirmed, MessageRepo, whileBusy } from '@/core/messages';
import { CompletionView, QuestionnaireView } from '@/core/questionnaire';
import { CurrentContext } from '@/core/session';
import { getText } from '@/core/text';
import type { PageView } from '@/core/views/PageView';
import type { AutomationController } from '../AutomationController';
import { DittoscopeHooks } from '../DittoscopeHooks';
import { find } from '../page';
import { replayCommand, sendMouseEvent, sendTouchEvent } from './commands';

const logger = new Logger('AutomationController');
const hooks = new DittoscopeHooks();
/** Milliseconds between two commands, however long the tester took. */
const SHORTEST_PAUSE = 10;
const LONGEST_PAUSE = 1000;
/** While the app isn't ready for a command. */
const RETRY = 1000;

const isMoving = (view?: PageView): boolean => view instanceof QuestionnaireView && view.moving;

/** On a screen that is being left an element is still there, but no tester could tap it any more. */
function isWithinReach(element: Element): boolean {
  const view = QV.router?.view();
  return !element.closest('[inert]') && !(isMoving(view) && view?.el.contains(element));
}

/** A playback: a chain of steps, each of which carries out one command and arms the timer for the next. */
export const playback = {
  scheduleNext(this: AutomationController, wait?: number): void {
    this.armStep(wait === undefined ? 0 : Math.min(Math.max(wait, SHORTEST_PAUSE), LONGEST_PAUSE));
  },

  /** One step is armed at a time, or the script would run at twice the pace. */
  armStep(this: AutomationController, delay: number): void {
    clearTimeout(this.stepTimer);
    this.stepTimer = setTimeout(() => this.playback(), delay);
  },

  /** Tries the current command again a little later, and says what it waits for. */
  waitFor(this: AutomationController, status: string, logged = status): void {
    this.armStep(RETRY);
    this.controlsView.setInfoText(status);
    logger.info(logged);
  },

  setupNextCmd(this: AutomationController): void {
    const next = this.getNextCmd();
    if (next) {
      this.scheduleNext(next.wait);
      return;
    }
    logger.info('Script playback finished');
    void getText('Tev_AUTOMATION_PLAYBACK_FINISHED').then((text) => Banner.show({ text, type: 'success' }));
    this.stopPlayback();
  },

  abortPlayback(this: AutomationController, reason: string): void {
    logger.info(`Script playback aborted: ${reason}`);
    void getText(reason).then((text) =>
      Banner.show({ text: `Playback aborted\n\t${text}`, type: 'success' }),
    );
    this.stopPlayback();
  },

  /** A step that fails ends there; the log says why, and the tester stops the playback. */
  playback(this: AutomationController): void {
    clearTimeout(this.stepTimer);
    try {
      this.step();
    } catch (error) {
      logger.error('A step of the playback failed', error);
    }
  },

  step(this: AutomationController): void {
    const command = this.cmd;
    if (!this.playingScript || !command || this.isWorkingOnState) return;
    const { event, selector } = command;
    const matching = find(selector);
    this.controlsView.hideSkipStepButton();
    if (this.playingScriptPaused && !this.playingScriptStepForward) {
      this.armStep(RETRY);
      return;
    }
    this.playingScriptStepForward = false;
    if (this.spinnerIsShown) {
      this.waitFor('Waiting for spinner...', 'Waiting for Spinner process to finish...');
      return;
    }
    const target = matching.filter((_index, element) => isWithinReach(element));
    if (target.length === 0 && !this.specialEventsList.includes(event)) {
      this.waitFor(`Waiting for '${selector}' ...`, `Waiting for target '${selector}' to load...`);
      this.controlsView.showSkipStepButton();
      return;
    }
    if (target.first().is(':disabled') && target.is('.btn')) {
      this.waitFor(`Waiting for enable button ${selector}...`);
      return;
    }
    this.controlsView.setInfoText('');
    if (replayCommand(this, command, target) !== 'handled') this.setupNextCmd();
  },

  sendMouseEvent,
  sendTouchEvent,

  async updateSelectedLanguage(pair?: string): Promise<void> {
    if (pair) await CurrentContext().setContextLanguage(pair);
  },

  /** Draws the screen on show in the language of the moment, unless it is at work or stands for a form being stored. */
  async translateScreen(): Promise<void> {
    const view = QV.router.view();
    if (!view || QV.spinner.el.isConnected || isMoving(view) || view instanceof CompletionView) return;
    // A diary stays at its screen.
    const draw = () =>
      view instanceof QuestionnaireView ? view.render(view.currentScreenId) : view.render();
    await whileBusy(draw).catch((error) =>
      logger.error("The screen can't be drawn in another language", error),
    );
  },

  getPlaybackStartDate(this: AutomationController, controller = this): Date {
    const { playbackStartDateKey } = controller;
    const start = localStorage.getItem(playbackStartDateKey);
    if (!start) throw new Error(`Could not find playbackStartDate in ${playbackStartDateKey}`);
    return new Date(start);
  },

  setupPlaybackHooks(): void {
    hooks.setupPlaybackHook_SpinnerView_show();
    hooks.setupPlaybackHook_SpinnerView_hide();
  },

  removePlaybackHooks(this: AutomationController): void {
    hooks.removePlaybackHook_SpinnerView_show();
    hooks.removePlaybackHook_SpinnerView_hide();
    this.leavePlaybackLanguage();
  },

  leavePlaybackLanguage(this: AutomationController): void {
    hooks.removeConditionalHook_Context_setContextLanguage();
    if (this.originalLang) void CurrentContext().setContextLanguage(this.originalLang);
    this.originalLang = undefined;
    this.selectedLanguage = undefined;
  },

  /** Every start check has passed. */
  commence(this: AutomationController): void {
    this.setupPlaybackHooks();
    this.spinnerIsShown = QV.spinner.el.isConnected;
    this.playingScript = true;
    this.playingScriptPaused = false;
    this.playingScriptStepForward = false;
    this.isWorkingOnState = false;
    this.controlsView.refreshControls();
    this.displayDay(0);
    // The first step waits for it, as for anything that keeps the app busy.
    if (this.selectedLanguage) void this.translateScreen();
    this.playback();
    this.controlsView.flashIndicator();
  },

  stopPlayback(this: AutomationController): void {
    clearTimeout(this.stepTimer);
    if (this.originalLang) {
      // The last command may still be at work. A screen that it brings is in the right language already.
      const view = QV.router.view();
      setTimeout(() => view === QV.router.view() && this.translateScreen(), RETRY);
    }
    this.removePlaybackHooks();
    this.clearScripts();
    this.playingScript = false;
    this.playingScriptPaused = false;
    this.controlsView.refreshControls();
  },

  togglePausePlayback(this: AutomationController): void {
    this.playingScriptPaused = !this.playingScriptPaused;
    this.controlsView.refreshControls(false);
  },

  stepForwardButtonClick(this: AutomationController): void {
    if (!this.playingScriptPaused) {
      throw new Error(`Expected playingScriptPaused === true but got ${this.playingScriptPaused}`);
    }
    this.playingScriptStepForward = true;
    this.playback();
  },

  skipStepButtonClick(this: AutomationController): void {
    this.getNextCmd();
    this.controlsView.hideSkipStepButton();
  },

  async stopPlaybackButtonClick(this: AutomationController): Promise<void> {
    const wasPaused = this.playingScriptPaused;
    if (!wasPaused) this.togglePausePlayback();
    this.controlsView.disableControls();
    const question = MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_CONFIRM_STOP_PLAYBACK);
    const isSure = await isConfirmed(question);
    // The last command may have ended the playback in the meantime.
    if (isSure && this.playingScript) {
      this.stopPlayback();
      if (!this.controlsView.isShown()) this.controlsView.show();
      return;
    }
    this.controlsView.refreshControls(false);
    if (!wasPaused && this.playingScriptPaused) this.togglePausePlayback();
  },

  displayDay(this: AutomationController, day: number): void {
    this.controlsView.setDayText(`DAY 0+${day}`);
  },
};

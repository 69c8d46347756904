/*
 * Draws the tool's control bar, passes its clicks on to the controller or opens a dialog for them,
 * and shows the mode that the controller is in. The mode itself lives in the controller's flags;
 * refreshControls derives the buttons from them and so has to run after each change of mode. An
 * opening dialog disables the bar, and the last one to close brings it back through
 * refreshControls. The blinking sign runs on its own timer and reads the flags afresh at each
 * step.
 */
import _ from 'underscore';
import { QV } from '@/application';
import { Tev } from '../../Tev';
import type { AutomationController } from '../AutomationController';
import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { StateManager } from '../storage/StateManager';
import { TevAutomationExportActionView } from './exportDialogs';
import { TevAutomationImportActionView } from './importDialogs';
import { TevAutomationStateActionView } from './stateDialogs';
import { TevAutomationPlayScriptView } from './TevAutomationPlayScriptView';
import { TevAutomationView } from './TevAutomationView';

/**
 * The key exists only while the bar counts as shown; hiding removes it instead of storing 'false'.
 */
const IS_SHOWN = 'Tev_Automation_is_shown';
/** In milliseconds, a double tap takes one step. */
const QUIET_PERIOD = 250;
/**
 * In milliseconds, for one change of the sign; going off and on again takes two, thus a second.
 */
const BLINK = 500;
/**
 * flashIndicator removes all of these before it adds one, so a new look must be listed here or it
 * would stick.
 */
const LOOKS = ['playing', 'paused', 'recording'];

/** The strip at the top of the screen from which testers use the tool. */
export class TevAutomationControlsView extends TevAutomationView {
  /**
   * With `true` the first click acts at once and later ones are dropped until 250 ms pass without
   * any. Clicks at 0, 200 and 400 ms take one step, since each dropped click starts the wait anew.
   */
  readonly stepForwardButtonClick = _.debounce(
    () => this.controller.stepForwardButtonClick(),
    QUIET_PERIOD,
    true,
  );
  readonly skipStepButtonClick = _.debounce(() => this.controller.skipStepButtonClick(), QUIET_PERIOD, true);

  static {
    // On the prototype, these values are already there while the base constructor runs; class
    // fields would be set only after it returned.
    Object.assign(this.prototype, {
      id: 'auto-controls-view',
      template: 'Tev:automationControlsTemplate',
      templateStrings: { titleText: 'Tev_AUTOMATION' },
      events: {
        'click #play-pause': 'playPauseButtonClick',
        'click #step-forward': 'stepForwardButtonClick',
        'click #stop': 'stopButtonClick',
        'click #record': 'recordButtonClick',
        'click #import': 'importButtonClick',
        'click #share': 'showExportActionView',
        'click #save-to-file': 'showExportActionView',
        'click #capture-screenshot': 'captureScreenshotButtonClick',
        'click #state-action': 'stateActionButtonClick',
        'click #skip-step': 'skipStepButtonClick',
      },
    });
  }

  override async render(): Promise<void> {
    // The buttons that refreshControls changes exist only once this has put the markup in place.
    await super.render();
    this.refreshControls();
    this.makeRoom();
  }

  /** The app's screen begins below the bar, which thus covers nothing that the tester needs. */
  private makeRoom(): void {
    if (!('ResizeObserver' in globalThis)) return;
    // Hiding the bar also changes its size, so the same callback takes the class away again and
    // sets the height to 0px.
    new ResizeObserver(() => {
      const { classList, style } = document.documentElement;
      classList.toggle('has-auto-bar', this.isShown());
      style.setProperty('--auto-bar', `${this.el.offsetHeight}px`);
    }).observe(this.el);
  }

  /** Shows the buttons that the tool's mode allows. */
  refreshControls(resetDayText = true): void {
    // Examples of the outcome: a recording shows stop and capture-screenshot; a running playback
    // shows play-pause and stop, and a paused one adds step-forward. When idle, either share or
    // save-to-file shows, depending on the wrapper.
    const { recordingScript, playingScript, playingScriptPaused } = this.controller;
    const isBusy = playingScript || recordingScript;
    const { isWrapped } = QV.Wrapper;
    const scripts = new DittoscopeScriptsManager().getScriptCount();
    const states = new StateManager().getStateCount();
    const isShown: Record<string, boolean> = {
      'play-pause': !recordingScript,
      'step-forward': playingScript && playingScriptPaused,
      stop: isBusy,
      record: !isBusy,
      import: !isBusy,
      share: !isBusy && isWrapped,
      'save-to-file': !isBusy && !isWrapped,
      'capture-screenshot': recordingScript,
      'state-action': !isBusy,
    };
    for (const [id, shown] of Object.entries(isShown)) this.$(`#${id}`).prop('hidden', !shown);
    // Undoes disableControls. It must come before the next two lines, which disable again what has
    // no script or state to work on.
    this.$('.btn').prop('disabled', false);
    this.$('#play-pause').prop('disabled', scripts === 0);
    this.$('#share, #save-to-file').prop('disabled', scripts + states === 0);
    const isRunning = playingScript && !playingScriptPaused;
    this.$('#play-pause .icon').toggleClass('icon-pause', isRunning).toggleClass('icon-play', !isRunning);
    this.hideSkipStepButton();
    this.setInfoText(recordingScript ? 'Recording...' : '');
    if (resetDayText) this.setDayText('');
  }

  override show(): void {
    super.show();
    localStorage.setItem(IS_SHOWN, 'true');
  }

  override hide(isRender = false): void {
    super.hide();
    // `render` hides the view with `true`; without this check, drawing the bar would erase the
    // mark that it was shown.
    if (!isRender) localStorage.removeItem(IS_SHOWN);
  }

  /**
   * Covers the skip button too, which has the same class. The buttons stay off until
   * refreshControls runs.
   */
  disableControls(): void {
    this.$('.btn').prop('disabled', true);
  }

  toggleVisibility(): void {
    if (this.isShown()) this.hide();
    else this.show();
  }

  recordButtonClick(): void {
    this.controller.recordButtonClick();
  }

  /**
   * One button for two purposes: during a playback it pauses or resumes, otherwise it asks which
   * script to play.
   */
  playPauseButtonClick(): unknown {
    if (this.controller.playingScript) return this.controller.togglePausePlayback();
    return this.controller.openDialog(new TevAutomationPlayScriptView(this.controller));
  }

  stopButtonClick(): Promise<void> {
    return this.controller.stopButtonClick();
  }

  importButtonClick(): Promise<void> {
    return this.controller.openDialog(new TevAutomationImportActionView(this.controller));
  }

  showExportActionView(): Promise<void> {
    return this.controller.openDialog(new TevAutomationExportActionView(this.controller));
  }

  captureScreenshotButtonClick(): Promise<void> {
    return this.controller.captureScreenshotButtonClick();
  }

  stateActionButtonClick(): Promise<void> {
    return this.controller.openDialog(new TevAutomationStateActionView(this.controller));
  }

  /** One step of the blinking sign, which goes on until nothing is recorded or played any more. */
  flashIndicator(): void {
    const { controller } = this;
    // Looked up once and then kept on the controller. The bar must have been rendered by then, or
    // the error below is thrown.
    controller.indicator ??= document.querySelector<HTMLElement>('#auto-state-indicator') ?? undefined;
    const { indicator } = controller;
    if (!indicator) throw new Error('Cannot locate div#auto-state-indicator');
    const { playingScript, playingScriptPaused, recordingScript }: AutomationController = Tev.Automation;
    const playing = playingScriptPaused ? 'paused' : 'playing';
    const look = playingScript ? playing : recordingScript && 'recording';
    indicator.classList.remove(...LOOKS);
    // Drops the step still pending, so that an extra call from outside doesn't start a second
    // chain of timers.
    clearTimeout(this.blinking);
    // Traced for a recording that starts with `false`: the first step gives true and makes the
    // sign transparent, the next gives false and shows it. Without a look it ends on false, so the
    // sign is never left transparent.
    controller.indicatorOn = look ? !controller.indicatorOn : false;
    indicator.classList.toggle('transparent', controller.indicatorOn);
    if (!look) return;
    indicator.classList.add(look);
    this.blinking = setTimeout(() => this.flashIndicator(), BLINK);
  }

  private blinking?: ReturnType<typeof setTimeout>;

  setInfoText(text: string): void {
    this.$('#info-text').text(text);
  }

  setDayText(text: string): void {
    this.$('#day-text').text(text);
  }

  /**
   * Lasts until hideSkipStepButton or the next refreshControls, which hides the button again.
   */
  showSkipStepButton(): void {
    this.$('#skip-step').prop('hidden', false);
  }

  hideSkipStepButton(): void {
    this.$('#skip-step').prop('hidden', true);
  }
}

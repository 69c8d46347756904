/*
 * Takes a recording from its start to a stored script. Starting creates a script headed by
 * metadata and hooks the writes to localStorage; stopping removes the hook, finishes the last
 * sentence and offers to save; saving stores the script and clears the controller. The methods run
 * with the controller as `this` and share its state: the `recordingScript` flag, the script at the
 * bottom of `_scriptStack` and the sentences in `hrOutput`. Since the metadata is the first entry,
 * a script needs at least two entries to be worth saving.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Banner, isConfirmed, MessageRepo } from '@/core/messages';
import { getCurrentProtocol } from '@/core/session';
import { getText } from '@/core/text';
import type { AutomationController } from '../AutomationController';
import { DittoscopeHooks } from '../DittoscopeHooks';
import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { alertError } from '../storage/files';
import type { Script, ScriptMetaData } from '../types';
import { TevAutomationSaveScriptView } from '../views/TevAutomationSaveScriptView';

const logger = new Logger('AutomationController');
/**
 * One instance serves both setting up and removing, so the hook is taken away by the object that
 * put it in place.
 */
const hooks = new DittoscopeHooks();
/**
 * Used both to build the last command of a capture and to recognise it, so the two can't drift
 * apart.
 */
const CAPTURE_END = 'showControlsAfterScreenshot';

/** The course of a recording, from its start until it is saved or dropped. */
export const recording = {
  recordButtonClick(this: AutomationController): void {
    this.startRecording();
  },

  startRecording(this: AutomationController): void {
    // Checked before anything is touched, so a refused start leaves no hook, script or flag
    // behind.
    if (QV.StudyDesign.dittoscopeConfig.forceRecStartView && !this.isOnForcedStartingView()) {
      void this.showMessage('Tev_AUTOMATION_NOT_ON_FORCED_STARTING_VIEW_REC');
      return;
    }
    this.setupRecordingHooks();
    this.recordingScript = true;
    this.createScript(this.generateMetaData());
    this.hrOutput = [];
    // Text or key presses left over from an earlier recording would otherwise be told as a step of
    // this one when it stops.
    this.lastTextEnteredHROutput = null;
    this.lastKeypressSequence = null;
    this.lastTime = Date.now();
    this.controlsView.refreshControls();
    this.controlsView.flashIndicator();
    logger.info('Script recording started.');
  },

  generateMetaData(this: AutomationController): ScriptMetaData {
    const startDate = new Date().getTime();
    // The stored shift is taken off again to get the device's own time: a start at 1000 with a
    // shift of 5 gives a `nativeDate` of 995. No stored value counts as 0. The sentences count
    // their days from the unshifted-back `startDate`.
    const travelled = Number.parseInt(localStorage.getItem('Pellomar_Time_Traveled') ?? '0', 10);
    const metaData: ScriptMetaData = {
      nativeDate: startDate - travelled,
      startDate,
      studyVersion: QV.StudyDesign.studyVersion,
      clinicalTrial: this.getClinicalTrial(),
      modality: QV.appName,
      autoVersion: this.version,
      browser: this.getBrowser(),
      roleStart: this.currentRole(),
      startingView: QV.router.view()?.constructor.name ?? '',
    };
    this.validateMetaData(metaData);
    return metaData;
  },

  getClinicalTrial: (): string => `${QV.StudyDesign.clientName} ${getCurrentProtocol()}`,

  setupRecordingHooks: (): void => hooks.setupRecordingHook_localStorage_setItem(),
  removeRecordingHooks: (): void => hooks.removeRecordingHook_localStorage_setItem(),

  // A capture is refused while the latest command is the end of another one. Otherwise its three
  // commands are pushed before the first await, so no other event can slip in between them.
  async captureScreenshotButtonClick(this: AutomationController): Promise<void> {
    if (this.cmd?.event === CAPTURE_END) {
      Banner.show({ text: await getText('Tev_AUTOMATION_SCREENSHOT_CAPTURE_REPEAT_ERROR'), type: 'error' });
      return;
    }
    this.pushCmd(this.cmdBuilder('hideControlsBeforeScreenshot', null));
    // This delay and the next both count from the press, not from each other, so the last step is
    // played 750 ms after the picture.
    this.pushCmd(this.cmdBuilder('captureScreenshot', null, null, 250));
    this.pushCmd(this.cmdBuilder(CAPTURE_END, null, null, 1000));
    Banner.show({ text: await getText('Tev_AUTOMATION_SCREENSHOT_CAPTURE'), type: 'success' });
  },

  async stopRecordingButtonClick(this: AutomationController): Promise<void> {
    this.stopRecordingDialogIsShown = true;
    this.controlsView.disableControls();
    const isSure = await isConfirmed(
      MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_CONFIRM_STOP_RECORDING),
    );
    this.stopRecordingDialogIsShown = false;
    // It may have been stopped from outside in the meantime.
    if (isSure && this.recordingScript) this.stopRecording();
    else this.controlsView.refreshControls(false);
  },

  // Callers must check `recordingScript` first, because a second stop throws. With
  // `isDOMTriggered` no dialog opens, and the script waits on the stack for a `saveScript` with a
  // name.
  stopRecording(this: AutomationController, isDOMTriggered = false): void {
    if (!this.recordingScript) throw new Error('Call to stopRecording() when recordingScript was false!');
    this.recordingScript = false;
    this.lastTime = null;
    this.removeRecordingHooks();
    // The last entry has no later event to finish it, so it is told here. This has to happen
    // before the dialog, or the saved steps would lack their final sentence.
    if (this.lastTextEnteredHROutput) this.addHRTextInput();
    else this.addHRKeyPressSequence();
    this.controlsView.refreshControls();
    logger.info('Script recording stopped.');
    // A length of 1 means that only the metadata is there. Such a recording is dropped, and the
    // save methods throw on it.
    const isEmpty = this._scriptStack[0].script.length < 2;
    if (isEmpty) this.clearRecording();
    else if (!isDOMTriggered) void this.showSaveDialog();
  },

  showSaveDialog(this: AutomationController): Promise<void> {
    const script = this._scriptStack[0]?.script;
    if (!script) throw new Error('script is not defined');
    if (script.length < 2) throw new Error('script length is zero!');
    return this.openDialog(new TevAutomationSaveScriptView(this));
  },

  /** Stores the recording under the name that is given or stands in the dialog. Only the former replaces a script. */
  async saveScript(
    this: AutomationController,
    domName: string | null = null,
    saveScriptView: TevAutomationSaveScriptView | null = null,
  ): Promise<void> {
    const script = this._scriptStack[0]?.script;
    if (!script) throw new Error('script is not defined!');
    if (script.length === 0) throw new Error('script length is zero!');
    if (script.length === 1) throw new Error('script length must be greater than 1!');
    // A name from outside takes precedence over the one in the dialog. A name of blanks only is
    // logged and nothing is stored, so the recording can still be saved.
    const given = domName ?? saveScriptView?.input;
    if (given === undefined) throw new Error('Must pass domName or saveScriptView');
    const name = given.trim();
    if (!name) {
      logger.error('Script save name was zero length.');
      return;
    }
    const scripts = new DittoscopeScriptsManager();
    if (saveScriptView && scripts.checkScriptExists(name)) {
      await MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_SCRIPT_EXISTS);
      return;
    }
    try {
      scripts.setScript(name, script);
      // Awaited inside the try, so that a failed file write is reported in the same way as a full
      // storage.
      await this.writeSteps(name, script);
    } catch (error) {
      // The recording stays, to be saved once there is room.
      alertError(`The script could not be saved: ${error}`);
      return;
    }
    logger.info(`Script '${name}' saved`);
    // Reached only after everything is written, since this drops the only other copy of the
    // recording.
    this.clearRecording(saveScriptView);
  },

  // Numbers the sentences from 1: "Enter 'ab'" and "Select 'Go on'" become "1) Enter 'ab'" and "2)
  // Select 'Go on'", each with its line end. In the wrapper they go into the script's file,
  // elsewhere just to the log, and missing sentences give no steps.
  async writeSteps(this: AutomationController, name: string, script: Script): Promise<void> {
    const { isWrapped } = QV.Wrapper;
    const lineEnd = isWrapped ? '\\' : '\n';
    const steps = (this.hrOutput ?? [])
      .map((sentence, index) => `${index + 1}) ${sentence}${lineEnd}`)
      .join('');
    if (!isWrapped) logger.info(`Steps: \n\n${steps}`);
    else {
      const file = DittoscopeScriptsManager.jsonOutputObjFormatter(name, script, steps);
      await DittoscopeScriptsManager.writeToFileIfWrapped(name, file);
    }
  },

  // Drops script and sentences together, as they describe the same recording. The controls are
  // refreshed here only when there is no dialog to close.
  clearRecording(
    this: AutomationController,
    saveScriptView: TevAutomationSaveScriptView | null = null,
  ): void {
    this.clearScripts();
    this.hrOutput = null;
    if (saveScriptView) saveScriptView.close();
    else this.controlsView.refreshControls();
  },
};

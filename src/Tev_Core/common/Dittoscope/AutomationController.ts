import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { isConfirmed, MessageRepo } from '@/core/messages';
import { CurrentContext, isKelvane, isMivora } from '@/core/session';
import type { LoginView } from '@/core/views/LoginView';
import { dateDiffInDays } from '../utilities/DateTimeUtils';
import { DittoscopeHooks } from './DittoscopeHooks';
import { readDate } from './dates';
import { allowTevAutomationUtil } from './gate';
import { getBrowser } from './getBrowser';
import { createMiranteTargets } from './miranteTargets';
import { playback } from './playback/playback';
import { screenshots } from './playback/screenshots';
import { startChecks } from './playback/startChecks';
import { capture } from './recording/capture';
import { recording } from './recording/recording';
import { sentences } from './recording/sentences';
import { DittoscopeScriptsManager } from './storage/DittoscopeScriptsManager';
import { DittoscopeV24Upgrader } from './storage/DittoscopeV24Upgrader';
import { alertError } from './storage/files';
import type { Command, Script, ScriptFrame, ScriptMetaData } from './types';
import { TevAutomationControlsView } from './views/TevAutomationControlsView';
import type { TevAutomationDialogView } from './views/TevAutomationDialogView';

const SHORTEST_ACCESS_CODE = 4;
const BAR_IS_SHOWN = 'Tev_Automation_is_shown';

/** The metadata that a script must have, by the version of the tool that first wrote it. */
const requiredKeys: Array<[since: number, ...keys: Array<keyof ScriptMetaData>]> = [
  [8, 'nativeDate', 'startDate', 'studyVersion', 'modality'],
  [9, 'browser'],
  [14, 'roleStart'],
  [25, 'startingView'],
  [26, 'clinicalTrial'],
];

const operations = { ...playback, ...startChecks, ...screenshots, ...capture, ...recording, ...sentences };
type Operations = typeof operations;

/** Recording, playback and the sentences are files of their own, whose operations the controller takes in. */
export interface AutomationController extends Operations {}

/** The tool itself: one object from the first sign-in screen until the app ends. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor takes the operations in
export class AutomationController {
  /** Every script carries the version of the tool that recorded it. */
  readonly version = 27;
  readonly playbackStartDateKey = 'playback_start_date';
  /** The two parts of an event map's key. */
  readonly delegateEventSplitter = /^(\S+)\s*(.*)$/;
  /** Commands that act on no element of the page. */
  readonly specialEventsList = [
    'TimeTravel',
    'hideControlsBeforeScreenshot',
    'captureScreenshot',
    'showControlsAfterScreenshot',
    'Tev_ImageWidget',
    'DedevEroImageWidgetModal_2_5_0.respond',
  ];
  readonly logger = new Logger('AutomationController');
  readonly controlsView: TevAutomationControlsView;
  isInitialised = false;
  cachedAllowTevAutomation?: boolean;
  /** The running script comes first, then those that have loaded it. */
  _scriptStack: ScriptFrame[] = [];

  recordingScript = false;
  stopRecordingDialogIsShown = false;
  /** What the tester has done so far, in words; nothing while there is no recording. */
  hrOutput: string[] | null = null;
  lastTime: number | null = null;
  lastScrollX?: number;
  lastScrollY?: number;
  lastTextEnteredHROutput: string | null = null;
  lastKeypressSequence: string | null = null;

  playingScript = false;
  playingScriptPaused = false;
  playingScriptStepForward = false;
  spinnerIsShown = false;
  stepTimer?: ReturnType<typeof setTimeout>;
  /** A state is being saved or restored: no other step may run. */
  isWorkingOnState = false;
  /** The language to go back to after a playback in another one. */
  originalLang?: string;

  selectedScript?: string;
  selectedState?: string;
  selectedLanguage?: string;
  /** The kinds of the tool's open dialogs. */
  dialogStack: Record<string, true> = {};
  indicatorOn = false;
  indicator?: HTMLElement;

  constructor() {
    Object.assign(this, operations);
    this.controlsView = new TevAutomationControlsView(this);
  }

  get scriptMetaData(): ScriptMetaData | undefined {
    return this._scriptStack[0]?.script[0];
  }

  set scriptMetaData(metaData: ScriptMetaData) {
    if (this._scriptStack.length > 0) this._scriptStack[0].script[0] = metaData;
  }

  get scriptName(): string | undefined {
    return this._scriptStack[0]?.scriptName;
  }

  get cmd(): Command | undefined {
    const [frame] = this._scriptStack;
    return frame?.script[frame.ndx] as Command | undefined;
  }

  get allowTevAutomation(): boolean {
    return allowTevAutomationUtil();
  }

  /** Goes on to the next command, and back to the loading script when a loaded one has run out. */
  getNextCmd(): Command | undefined {
    const stack = this._scriptStack;
    if (stack.length > 0) stack[0].ndx += 1;
    while (stack.length > 0 && stack[0].ndx >= stack[0].script.length) {
      this.logger.info(`getNextCmd - Script Complete: '${stack[0].scriptName}'`);
      stack.shift();
      if (stack.length > 0) stack[0].ndx += 1;
    }
    if (this.cmd) this.logger.info(`getNextCmd - Script: '${this.scriptName}'\n\tCMD #: ${stack[0].ndx}`);
    return this.cmd;
  }

  clearScripts(): void {
    this._scriptStack = [];
  }

  createScript(metaData: ScriptMetaData): void {
    this._scriptStack = [{ scriptName: '', script: [metaData], ndx: 1 }];
  }

  pushScript(scriptName: string): void {
    const script: Script = new DittoscopeScriptsManager().getScript(scriptName);
    this._scriptStack.unshift({ scriptName, script, ndx: 1 });
    this.logger.info(`pushScript - Script started: '${scriptName}'`);
  }

  pushCmd(cmd: Command): void {
    const [frame] = this._scriptStack;
    frame.ndx = frame.script.push(cmd) - 1;
  }

  async init(): Promise<void> {
    this.isInitialised = true;
    await this.processVersionUpgradeChanges();
    await this.controlsView.render();
    const wasShown = Boolean(localStorage.getItem(BAR_IS_SHOWN));
    if (wasShown !== this.controlsView.isShown()) this.toggleAutomationControls();
    // After the bar has bound its events: pressing its buttons is not part of a recording.
    new DittoscopeHooks().setupGeneralHook_View_bindEvents();
    this.createMiranteTargets();
  }

  async processVersionUpgradeChanges(): Promise<void> {
    new DittoscopeV24Upgrader().upgrade();
  }

  createMiranteTargets(): void {
    createMiranteTargets(this);
  }

  toggleAutomationControls(): void {
    if (this.recordingScript || this.playingScript)
      void this.showMessage('Tev_AUTOMATION_CANNOT_TOGGLE', true);
    else this.controlsView.toggleVisibility();
  }

  /** The bar is for testers: a participant who finds the toolbox's item doesn't know the code. */
  toggleAutomationControlsByClick(): void {
    if (this.controlsView.isShown()) {
      this.toggleAutomationControls();
      return;
    }
    const { accessCode } = QV.StudyDesign.dittoscopeConfig;
    if (typeof accessCode !== 'string' || accessCode.length < SHORTEST_ACCESS_CODE) {
      alertError(
        `QV.StudyDesign.dittoscopeConfig.accessCode is invalid.\n    Must be a string or >= ${SHORTEST_ACCESS_CODE} characters.`,
      );
      return;
    }
    const entered = window.prompt(
      'DEVELOPER CONFIGURATION - NOT INTENDED FOR USER ACCESS\n\nPlease enter the Dittoscope accessCode',
    );
    if (entered === accessCode) this.toggleAutomationControls();
    else alertError('Incorrect Dittoscope access code.');
  }

  stopButtonClick(): Promise<void> {
    return this.recordingScript ? this.stopRecordingButtonClick() : this.stopPlaybackButtonClick();
  }

  /** Shows one of the tool's messages with the bar switched off; gives whether the tester agreed to it. */
  async showMessage(key: string, resetDayText = false): Promise<boolean> {
    this.controlsView.disableControls();
    const isAccepted = await isConfirmed(MessageRepo.display(MessageRepo.Dialog[key]));
    this.controlsView.refreshControls(resetDayText);
    return isAccepted;
  }

  async openDialog(dialog: TevAutomationDialogView): Promise<void> {
    this.controlsView.disableControls();
    await dialog.render();
    dialog.show();
  }

  validateMetaData(metadata: ScriptMetaData | null | undefined): metadata is ScriptMetaData {
    const version = metadata?.autoVersion ?? 0;
    const keys = requiredKeys.flatMap(([since, ...names]) => (version >= since ? names : []));
    const missing = metadata ? (['autoVersion', ...keys] as const).find((key) => !metadata[key]) : undefined;
    if (metadata && !missing) return true;
    alertError(`Error: Script is missing a ${metadata ? `key: ${missing}` : 'metadata object'}`);
    return false;
  }

  getBrowser = getBrowser;

  /** The signed-in user's role; before, that of the user who is about to sign in, usually the patient. */
  currentRole(): string {
    const signIn = QV.router.view() as LoginView | undefined;
    return CurrentContext().role ?? signIn?.user?.get('role') ?? 'subject';
  }

  /** The date that lies as many days after the playback's start as the recorded one did after the recording's. */
  getRelativeDate(dateString: string, controller: AutomationController = this): Date {
    const date = readDate(dateString);
    // A start that was no date is stored as null, which would count as 1970.
    const start = new Date(controller.scriptMetaData?.startDate ?? Number.NaN);
    const recorded = dateDiffInDays(date, start);
    const played = dateDiffInDays(date, controller.getPlaybackStartDate());
    date.setDate(date.getDate() + recorded - played);
    return date;
  }

  isOnForcedStartingView(): boolean {
    if (isKelvane()) return document.querySelector('#visit-gateway') !== null;
    if (isMivora()) return document.querySelector('#login-view') !== null;
    this.logger.error(`Modality undetermined: ${QV.appName}`);
    return false;
  }
}

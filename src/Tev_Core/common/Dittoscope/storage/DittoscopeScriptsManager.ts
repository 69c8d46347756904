/*
 * Keeps the recorded scripts by name under one storage key and moves them to and from files. A
 * manager reads all scripts when it is made and writes the whole set back on each change. Files
 * hold a script together with its name and its readable steps, and the same validation guards both
 * directions: what is imported and what is about to be written. File access itself is left to the
 * shared helpers.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { MessageRepo } from '@/core/messages';
import type { Script } from '../types';
import {
  deleteFileIfWrappedUtil,
  downloadToFileUtil,
  fileNameOf,
  tryShareIfWrappedUtil,
  writeToFileIfWrappedUtil,
} from './files';
import { importFiles } from './importFiles';
import { isRecord, readEntries, writeEntries } from './namedEntries';

/** What a script file holds; the steps are for people to read. */
export interface ScriptFile {
  name: string;
  script: Script;
  steps: string;
}

const logger = new Logger('DittoscopeScriptsManager');

/** The tests that a script file must pass, in their order, each with what is said when it doesn't. */
const tests: Array<[message: string, passes: (data: any) => boolean]> = [
  ['File is missing a "name" key', (data) => isRecord(data) && Object.hasOwn(data, 'name')],
  ['File is missing a "script" key', (data) => Object.hasOwn(data, 'script')],
  ['File is missing a "steps" key', (data) => Object.hasOwn(data, 'steps')],
  // Blanks are no name: they are trimmed when the script is stored.
  ['The name in this file is not defined', ({ name }) => typeof name === 'string' && name.trim() !== ''],
  ['The script in this file is empty', ({ script }) => Array.isArray(script) && script.length > 0],
];

/** The stored scripts. Every change writes them all back, so make a new manager for each operation. */
export class DittoscopeScriptsManager {
  static readonly storageKey = '__Dittoscope__';

  /**
   * Read once per manager. If two are made and the first stores 'x', a later save by the second
   * writes back its own older set, and 'x' is lost.
   */
  private readonly scripts = readEntries<Script>(DittoscopeScriptsManager.storageKey);

  /** Gives the script's name, or false once it has told what is wrong with the file. */
  static validateScript(data: unknown): string | false {
    // The search stops at the first failure, so a test may rely on those before it: the last two
    // destructure the data, which would throw on null. A name that passes isn't blank, so callers
    // can tell it from false by truthiness, but it is returned untrimmed.
    const failed = tests.find(([, passes]) => !passes(data));
    if (!failed) return (data as ScriptFile).name;
    logger.warn(failed[0]);
    window.alert(failed[0]);
    return false;
  }

  static importScriptFiles(
    input: HTMLInputElement | null,
    callback: (success: boolean) => void,
  ): Promise<void> {
    return importFiles(input, importScript, callback);
  }

  /** A copy, which a playback may change. */
  getScript(name: string): Script {
    // An unknown name throws here, whereas `checkScriptExists` answers undefined. Ask there first
    // if the script may be missing.
    const script = this.scripts[name];
    if (!script) throw new Error(`No script is stored as "${name}"`);
    return structuredClone(script);
  }

  /**
   * Gives the stored script itself and not a copy, so changes to it would go out with the next
   * save.
   */
  checkScriptExists(name: string): Script | undefined {
    return this.scripts[name];
  }

  getScriptCount(): number {
    return this.getScriptsNamesArray().length;
  }

  getScriptsNamesArray(): string[] {
    return Object.keys(this.scripts);
  }

  setScript(key: string, value: Script): void {
    // Replaces a script of the same name without asking. If the write then throws, the error
    // reaches the caller while this manager already holds the new script.
    this.scripts[key] = value;
    this.saveScripts();
  }

  /**
   * Removes only the stored entry. A file written for the script has to be deleted separately, and
   * an unknown name changes nothing.
   */
  deleteScript(key: string): void {
    delete this.scripts[key];
    this.saveScripts();
  }

  deleteScriptFileFromAppStorage(scriptName: string, callback: (success: boolean) => void): Promise<void> {
    return deleteFileIfWrappedUtil(DittoscopeScriptsManager.generateFileName(scriptName), callback);
  }

  saveScripts(): void {
    writeEntries(DittoscopeScriptsManager.storageKey, this.scripts);
  }

  /**
   * Writing, sharing, deleting and downloading all take their file name from here, so they agree
   * on the same file for a script.
   */
  static generateFileName(scriptName: string): string {
    if (!scriptName) throw new Error('scriptName must be provided');
    return fileNameOf('SCRIPT', scriptName);
  }

  static writeToFileIfWrapped(scriptName: string, obj: ScriptFile): Promise<unknown> {
    return writeToFileIfWrappedUtil(DittoscopeScriptsManager.generateFileName(scriptName), obj);
  }

  static tryShare(
    scriptName: string,
    onShareSuccess: (result: unknown) => void,
    onShareError: (error: unknown) => void,
  ): Promise<void> {
    return tryShareIfWrappedUtil(
      DittoscopeScriptsManager.generateFileName(scriptName),
      onShareSuccess,
      onShareError,
      'Tev_AUTOMATION_SHARE_SCRIPT_MESSAGE',
      'Tev_AUTOMATION_SHARE_SCRIPT_SUBJECT',
    );
  }

  static jsonOutputObjFormatter(scriptName: string, scriptArr: Script, stepsObj: string): ScriptFile {
    const file = { name: scriptName, script: scriptArr, steps: stepsObj };
    // On a failure the user has already seen the reason in an alert. The error then keeps the
    // caller from writing the file.
    if (!DittoscopeScriptsManager.validateScript(file)) {
      throw new Error('Validation failed on the Script object');
    }
    return file;
  }

  /**
   * The steps may be left empty, because validation asks only that the key is present.
   */
  static downloadToFile(scriptName: string, scriptArr: Script, stepsObj = ''): unknown {
    return downloadToFileUtil(
      DittoscopeScriptsManager.generateFileName(scriptName),
      DittoscopeScriptsManager.jsonOutputObjFormatter(scriptName, scriptArr, stepsObj),
    );
  }
}

async function importScript(record: unknown): Promise<boolean> {
  const validated = DittoscopeScriptsManager.validateScript(record);
  if (!validated) return false;
  const name = validated.trim();
  const { script, steps } = record as ScriptFile;
  // Made anew for each record, so it also knows the scripts stored just before from the same
  // import.
  const manager = new DittoscopeScriptsManager();
  // The trimmed name is compared, as that is the one to be stored: ' taken ' clashes with 'taken'.
  // An import doesn't replace an existing script but counts as failed.
  if (manager.checkScriptExists(name)) {
    await MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_SCRIPT_EXISTS);
    return false;
  }
  manager.setScript(name, script);
  if (QV.Wrapper.isWrapped) {
    // Built again instead of passing the record on, so that the file carries the trimmed name and
    // only the three known keys.
    const file = DittoscopeScriptsManager.jsonOutputObjFormatter(name, script, steps);
    await DittoscopeScriptsManager.writeToFileIfWrapped(name, file);
  }
  logger.info(`Script '${name}' imported`);
  return true;
}

/*
 * Lets the tester pick a stored script, play it in the current or another language, or delete it.
 * `show` fills both lists anew, the scripts from storage and the languages from the registered
 * text bundles. `play` notes the choice on the controller, switches the language if one is chosen,
 * closes the dialog and only then starts the playback.
 */
import { timeStamp } from '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { isConfirmed, MessageRepo } from '@/core/messages';
import { CurrentContext } from '@/core/session';
import { getText, pairId, strings } from '@/core/text';
import type { LanguagePair } from '@/core/text/types';
import { DittoscopeHooks } from '../DittoscopeHooks';
import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { chosenIn, sorted, TevAutomationDialogView } from './TevAutomationDialogView';

const logger = new Logger('TevAutomationPlayScriptView');
/**
 * Heads the list even if no bundle is registered for it.
 */
const FIRST_LANGUAGE = 'en-US';

interface LanguageEntry {
  /**
   * Written like FIRST_LANGUAGE; it becomes the option's value, while `name` is what the tester
   * reads.
   */
  pair: string;
  name: string;
}

/** Chooses the script to play and, if need be, another language for it. */
export class TevAutomationPlayScriptView extends TevAutomationDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-play-script-view',
      template: 'Tev:automationPlayScriptTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_PLAY_TITLE',
        message: 'Tev_AUTOMATION_PLAY_MSG',
        cancel: 'Tev_AUTOMATION_PLAY_CANCEL',
        languageSelect: 'Tev_AUTOMATION_PLAY_LANGUAGE_SELECT',
      },
      events: { 'click #play': 'play', 'click #delete': 'deleteScript', 'click #cancel': 'close' },
    });
  }

  private get scripts(): HTMLSelectElement {
    return this.part('select#scripts', 'Could not locate select#scripts');
  }

  private get languages(): HTMLSelectElement {
    return this.part('select#languages', 'Could not locate select#languages');
  }

  get selectedScript(): string | undefined {
    return chosenIn(this.scripts);
  }

  get selectedLanguage(): string | undefined {
    return chosenIn(this.languages);
  }

  async play(): Promise<void> {
    const { controller, selectedScript, selectedLanguage } = this;
    // Both are stored before the check, so an earlier choice doesn't linger when nothing is
    // selected.
    controller.selectedScript = selectedScript;
    controller.selectedLanguage = selectedLanguage;
    if (!selectedScript) return;
    // If this fails, the error ends `play` here: the dialog stays open and no playback starts.
    if (selectedLanguage) await this.applyLanguage(selectedLanguage);
    // Takes the dialog off the stack, which refreshes the bar if no other is open, before the
    // playback changes the mode.
    this.close();
    localStorage.setItem(controller.playbackStartDateKey, timeStamp(new Date()));
    await controller.startPlayback(selectedScript);
  }

  /** A language that can't be had leaves everything as it was. */
  private async applyLanguage(pair: string): Promise<void> {
    const { langLoc } = CurrentContext();
    // First, since it refuses a second tap on "play", by which time the language may have changed.
    new DittoscopeHooks().setupConditionalHook_Context_setContextLanguage();
    // Stored only after the hook has accepted the call; a refused second tap thus can't replace
    // the original language by the playback's.
    this.controller.originalLang = langLoc;
    try {
      await this.controller.updateSelectedLanguage(pair);
    } catch (error) {
      this.controller.leavePlaybackLanguage();
      throw error;
    }
  }

  async deleteScript(): Promise<void> {
    const { controller, selectedScript } = this;
    controller.selectedScript = selectedScript;
    if (!selectedScript) return;
    const question = MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_CONFIRM_DELETE_SCRIPT);
    if (!(await isConfirmed(question))) return;
    const scripts = new DittoscopeScriptsManager();
    scripts.deleteScript(selectedScript);
    if (
      !(await this.isFileGone((callback) => scripts.deleteScriptFileFromAppStorage(selectedScript, callback)))
    )
      return;
    controller.selectedScript = undefined;
    // Showing again reloads the shortened list. The stack is keyed by class name, so the dialog is
    // still entered just once and one `close` suffices.
    if (scripts.getScriptCount() > 0) await this.show();
    else this.close();
  }

  override async show(): Promise<void> {
    const names = new DittoscopeScriptsManager().getScriptsNamesArray();
    this.fillList(this.scripts, sorted(names), '#play, #delete');
    // Languages are optional, so a failure here is logged and the scripts can still be played.
    // Waiting for it means that both lists are settled before the dialog appears.
    await this.addLanguagesList().catch((error) => logger.error('Error occurred rendering languages', error));
    super.show();
  }

  renderLanguageItems(list: LanguageEntry[]): void {
    this.languages.replaceChildren(...list.map(({ pair, name }) => new Option(name, pair)));
    // Nothing is preselected, so `selectedLanguage` is undefined and `play` leaves the language
    // alone.
    this.languages.selectedIndex = -1;
  }

  async addLanguagesList(): Promise<void> {
    const registered = strings.models
      .map(({ attributes }) => attributes)
      .filter(({ language, locale }) => language && locale)
      .map((bundle) => pairId(bundle as LanguagePair));
    // A language may have a bundle for each of several namespaces; the set keeps one entry.
    // Registered en-US, fr-CA, en-US gives en-US, fr-CA.
    const pairs = [...new Set([FIRST_LANGUAGE, ...registered])];
    // The text key is the pair in capitals, such as 'EN-US'. Promise.all keeps the order, so the
    // index below matches names to pairs; one rejected lookup fails the whole list.
    const names = await Promise.all(pairs.map((pair) => getText(pair.toUpperCase())));
    this.renderLanguageItems(pairs.map((pair, index) => ({ pair, name: names[index] })));
  }
}

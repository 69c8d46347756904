/*
 * Leads through an export in two steps: first the choice between script and state, then a list of
 * names from which one is submitted. In the wrapper the second dialog shares a file, in a browser
 * it downloads one. The first dialog replaces itself by the second and hands it the stored names;
 * the shared base class fills the list and reads the choice, and each subclass decides what
 * submitting does.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { alertError } from '../storage/files';
import { StateManager } from '../storage/StateManager';
import { chosenIn, TevAutomationDialogView } from './TevAutomationDialogView';

/** What kind of file to export. */
export class TevAutomationExportActionView extends TevAutomationDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-export-action-view',
      template: 'Tev:automationExportActionTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_EXPORT_ACTION_TITLE',
        message: 'Tev_AUTOMATION_EXPORT_ACTION_MSG',
        script: 'Tev_AUTOMATION_EXPORT_ACTION_SCRIPT',
        state: 'Tev_AUTOMATION_EXPORT_ACTION_STATE',
        cancel: 'Tev_AUTOMATION_EXPORT_ACTION_CANCEL',
      },
      events: {
        'click #script': 'scriptButtonClick',
        'click #state': 'stateButtonClick',
        'click #cancel': 'close',
      },
    });
  }

  override show(): void {
    // Checked at each opening, so a kind of which nothing is stored can't lead to an empty list.
    this.$('#script').prop('disabled', new DittoscopeScriptsManager().getScriptCount() === 0);
    this.$('#state').prop('disabled', new StateManager().getStateCount() === 0);
    super.show();
  }

  scriptButtonClick(): void {
    // These classes are declared further down, which works because the names are read only on a
    // click, long after the module has loaded.
    const Dialog = QV.Wrapper.isWrapped
      ? TevAutomationExportScriptShareView
      : TevAutomationExportScriptDownloadView;
    // The names come as a function, which replaceBy calls once the next dialog has rendered, just
    // before showing it.
    this.replaceBy(new Dialog(this.controller), () => new DittoscopeScriptsManager().getScriptsNamesArray());
  }

  stateButtonClick(): void {
    const Dialog = QV.Wrapper.isWrapped
      ? TevAutomationExportStateShareView
      : TevAutomationExportStateDownloadView;
    this.replaceBy(new Dialog(this.controller), () => new StateManager().getStatesNamesArray());
  }
}

/** Offers names, one of which is chosen and submitted. */
export abstract class TevAutomationSelectDialogView extends TevAutomationDialogView {
  static {
    // The subclasses set no `events` of their own and inherit this map. One that did would replace
    // it whole and lose submit and cancel unless it repeated them.
    Object.assign(this.prototype, { events: { 'click #submit': 'submit', 'click #cancel': 'close' } });
  }

  private get list(): HTMLSelectElement {
    return this.part('select', 'Could not locate <select> element');
  }

  get selected(): string | undefined {
    return chosenIn(this.list);
  }

  /**
   * Runs on a click on `#submit`. Implementations still check `selected`, which is undefined
   * without a choice.
   */
  abstract submit(): void;

  override show(items?: string[]): void {
    // The parameter is optional in the base class, so a forgotten list shows up only here. An
    // empty array is accepted and leaves the submit button disabled.
    if (!items) throw new Error('Must pass items parameter');
    this.fillList(this.list, items, '#submit');
    super.show();
  }
}

/**
 * Saves the chosen script as a file. Submitting doesn't close the dialog, so several scripts can
 * be saved one after the other until the tester cancels.
 */
export class TevAutomationExportScriptDownloadView extends TevAutomationSelectDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-export-script-download-view',
      template: 'Tev:automationExportScriptDownloadTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_EXPORT_SCRIPT_DOWNLOAD_TITLE',
        message: 'Tev_AUTOMATION_EXPORT_SCRIPT_DOWNLOAD_MSG',
        save: 'Tev_AUTOMATION_EXPORT_SCRIPT_DOWNLOAD_SAVE',
        cancel: 'Tev_AUTOMATION_EXPORT_SCRIPT_DOWNLOAD_CANCEL',
      },
    });
  }

  submit(): void {
    const name = this.selected;
    if (name) DittoscopeScriptsManager.downloadToFile(name, new DittoscopeScriptsManager().getScript(name));
  }
}

/**
 * The counterpart for states, which likewise stays open after a download.
 */
export class TevAutomationExportStateDownloadView extends TevAutomationSelectDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-export-state-download-view',
      template: 'Tev:automationExportStateDownloadTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_EXPORT_STATE_DOWNLOAD_TITLE',
        message: 'Tev_AUTOMATION_EXPORT_STATE_DOWNLOAD_MSG',
        save: 'Tev_AUTOMATION_EXPORT_STATE_DOWNLOAD_SAVE',
        cancel: 'Tev_AUTOMATION_EXPORT_STATE_DOWNLOAD_CANCEL',
      },
    });
  }

  submit(): void {
    const name = this.selected;
    if (name) StateManager.downloadToFile(name, new StateManager().getState(name));
  }
}

/** Hands the file of the chosen script or state to the device's other apps. */
abstract class ShareDialogView extends TevAutomationSelectDialogView {
  /**
   * The manager class itself, not an instance, since `tryShare` is static. Asking for this one
   * method lets the classes for scripts and states both fit.
   */
  protected abstract readonly manager: Pick<typeof StateManager, 'tryShare'>;

  submit(): void {
    const name = this.selected;
    if (!name) return;
    // Named after the concrete subclass, so the log tells a failed script share from a failed
    // state share.
    const logger = new Logger(this.constructor.name);
    // Not awaited: the outcome arrives through the callbacks. Success closes the dialog; an error
    // is reported and leaves it open with the choice intact, for another try.
    void this.manager.tryShare(
      name,
      () => this.close(),
      (error) => alertError(`Share error: ${error}`, logger),
    );
  }
}

export class TevAutomationExportScriptShareView extends ShareDialogView {
  protected readonly manager = DittoscopeScriptsManager;

  static {
    // Has no `save` text, unlike the download dialogs, because the share button in this markup is
    // an icon with a fixed label.
    Object.assign(this.prototype, {
      id: 'auto-export-script-share-view',
      template: 'Tev:automationExportScriptShareTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_EXPORT_SCRIPT_SHARE_TITLE',
        message: 'Tev_AUTOMATION_EXPORT_SCRIPT_SHARE_MSG',
        cancel: 'Tev_AUTOMATION_EXPORT_SCRIPT_SHARE_CANCEL',
      },
    });
  }
}

/**
 * Differs from the script version only in its manager, its markup and its texts; the whole course
 * of sharing is inherited.
 */
export class TevAutomationExportStateShareView extends ShareDialogView {
  protected readonly manager = StateManager;

  static {
    Object.assign(this.prototype, {
      id: 'auto-export-state-share-view',
      template: 'Tev:automationExportStateShareTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_EXPORT_STATE_SHARE_TITLE',
        message: 'Tev_AUTOMATION_EXPORT_STATE_SHARE_MSG',
        cancel: 'Tev_AUTOMATION_EXPORT_STATE_SHARE_CANCEL',
      },
    });
  }
}

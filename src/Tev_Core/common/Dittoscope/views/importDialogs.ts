import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { StateManager } from '../storage/StateManager';
import { TevAutomationDialogView } from './TevAutomationDialogView';

/** What kind of file to import. */
export class TevAutomationImportActionView extends TevAutomationDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-import-action-view',
      template: 'Tev:automationImportActionTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_IMPORT_ACTION_TITLE',
        message: 'Tev_AUTOMATION_IMPORT_ACTION_MSG',
        script: 'Tev_AUTOMATION_IMPORT_ACTION_SCRIPT',
        state: 'Tev_AUTOMATION_IMPORT_ACTION_STATE',
        cancel: 'Tev_AUTOMATION_IMPORT_ACTION_CANCEL',
      },
      events: {
        'click #script': 'importScriptButtonClick',
        'click #state': 'importStateButtonClick',
        'click #cancel': 'close',
      },
    });
  }

  importScriptButtonClick(): void {
    this.replaceBy(new TevAutomationImportScriptView(this.controller));
  }

  importStateButtonClick(): void {
    this.replaceBy(new TevAutomationImportStateView(this.controller));
  }
}

/** Takes the files to import. */
export abstract class TevAutomationImportDialogView extends TevAutomationDialogView {
  static {
    Object.assign(this.prototype, {
      events: { 'click #file': 'inputClicked', 'click #load': 'loadClicked', 'click #cancel': 'close' },
    });
  }

  protected get fileInput(): HTMLInputElement {
    return this.part('input[type=file]', 'Unable to find input element');
  }

  clear(): void {
    this.fileInput.value = '';
  }

  inputClicked(): void {
    this.clear();
  }

  abstract loadClicked(): Promise<void>;

  /** What went wrong has been told; the dialog stays for another try. */
  protected readonly closeOnSuccess = (success: boolean): void => {
    if (success) this.close();
  };
}

export class TevAutomationImportScriptView extends TevAutomationImportDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-import-script-view',
      template: 'Tev:automationImportScriptTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_IMPORT_SCRIPT_TITLE',
        message: 'Tev_AUTOMATION_IMPORT_SCRIPT_MSG',
        importText: 'Tev_AUTOMATION_IMPORT_SCRIPT',
        cancel: 'Tev_AUTOMATION_IMPORT_SCRIPT_CANCEL',
      },
    });
  }

  loadClicked(): Promise<void> {
    return DittoscopeScriptsManager.importScriptFiles(this.fileInput, this.closeOnSuccess);
  }
}

export class TevAutomationImportStateView extends TevAutomationImportDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-import-state-view',
      template: 'Tev:automationImportStateTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_IMPORT_STATE_TITLE',
        message: 'Tev_AUTOMATION_IMPORT_STATE_MSG',
        importText: 'Tev_AUTOMATION_IMPORT_STATE',
        cancel: 'Tev_AUTOMATION_IMPORT_STATE_CANCEL',
      },
    });
  }

  loadClicked(): Promise<void> {
    return StateManager.importStateFiles(this.fileInput, this.closeOnSuccess);
  }
}

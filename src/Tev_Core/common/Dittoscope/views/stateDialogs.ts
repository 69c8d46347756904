import { Logger } from '@/core/log/Logger';
import { isConfirmed, MessageRepo } from '@/core/messages';
import { alertError } from '../storage/files';
import { StateManager } from '../storage/StateManager';
import { chosenIn, NameDialogView, sorted, TevAutomationDialogView } from './TevAutomationDialogView';

/** Whether to save the app's state or to load one. */
export class TevAutomationStateActionView extends TevAutomationDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-state-action-view',
      template: 'Tev:automationStateActionTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_STATE_ACTION_TITLE',
        message: 'Tev_AUTOMATION_STATE_ACTION_MSG',
        load: 'Tev_AUTOMATION_STATE_ACTION_LOAD',
        save: 'Tev_AUTOMATION_STATE_ACTION_SAVE',
        cancel: 'Tev_AUTOMATION_STATE_ACTION_CANCEL',
      },
      events: { 'click #load': 'load', 'click #save': 'save', 'click #cancel': 'close' },
    });
  }

  load(): void {
    this.replaceBy(new TevAutomationLoadStateView(this.controller));
  }

  save(): void {
    this.replaceBy(new TevAutomationSaveStateView(this.controller));
  }
}

/** Goes back to a stored state, or deletes it. */
export class TevAutomationLoadStateView extends TevAutomationDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-load-state-view',
      template: 'Tev:automationLoadStateTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_LOAD_STATE_TITLE',
        message: 'Tev_AUTOMATION_LOAD_STATE_MSG',
        cancel: 'Tev_AUTOMATION_LOAD_STATE_CANCEL',
      },
      events: { 'click #load': 'load', 'click #delete': 'deleteState', 'click #cancel': 'close' },
    });
  }

  private get list(): HTMLSelectElement {
    return this.part('select', 'Could not locate <select> element');
  }

  get selectedState(): string | undefined {
    return chosenIn(this.list);
  }

  /** Gives whether the tester has confirmed what is to happen to the chosen state. */
  private async confirms(key: string): Promise<boolean> {
    this.controller.selectedState = this.selectedState;
    return Boolean(this.selectedState) && isConfirmed(MessageRepo.display(MessageRepo.Dialog[key]));
  }

  async load(): Promise<void> {
    const name = this.selectedState;
    if (!(await this.confirms('Tev_AUTOMATION_CONFIRM_LOAD_STATE'))) return;
    const states = new StateManager();
    states.setCurData(name!);
    await states.Restore();
  }

  async deleteState(): Promise<void> {
    const { controller, selectedState: name } = this;
    if (name === StateManager.autosaveStateName) {
      window.alert(`${name} cannot be deleted.`);
      return;
    }
    if (!(await this.confirms('Tev_AUTOMATION_CONFIRM_DELETE_STATE'))) return;
    const states = new StateManager();
    states.deleteBackup(name!);
    if (!(await this.isFileGone((callback) => states.deleteStateFileFromAppStorage(name!, callback)))) return;
    controller.selectedState = undefined;
    if (states.getStateCount() > 0) this.show();
    else this.close();
  }

  override show(): void {
    this.fillList(this.list, sorted(new StateManager().getStatesNamesArray()), '#load, #delete');
    super.show();
  }
}

/** Saves the app's state under a new name. */
export class TevAutomationSaveStateView extends NameDialogView {
  private readonly logger = new Logger('TevAutomationSaveStateView');

  static {
    Object.assign(this.prototype, {
      id: 'auto-save-state-view',
      template: 'Tev:automationSaveStateTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_SAVE_STATE_VIEW_TITLE',
        message: 'Tev_AUTOMATION_SAVE_STATE_VIEW_MSG',
        save: 'Tev_AUTOMATION_SAVE_STATE_VIEW_SAVE',
        cancel: 'Tev_AUTOMATION_SAVE_STATE_VIEW_CANCEL',
      },
      events: { 'click #save': 'save', 'click #cancel': 'close' },
    });
  }

  async save(): Promise<void> {
    const name = this.input.trim();
    if (!name) {
      this.logger.error('State save name was zero length.');
      return;
    }
    const states = new StateManager();
    if (states.checkBackupExists(name)) {
      await MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_STATE_EXISTS);
      return;
    }
    if (await states.Backup(name)) this.close();
    else alertError('The state could not be saved. The log says why.', this.logger);
  }
}

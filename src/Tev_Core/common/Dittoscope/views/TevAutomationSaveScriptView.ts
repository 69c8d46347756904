/*
 * Asks for a name once a recording has ended and leaves both outcomes to the controller, which
 * receives this view along with the request. Enter in the name field counts as a click on save, as
 * the base class arranges.
 */
import { isConfirmed, MessageRepo } from '@/core/messages';
import { NameDialogView } from './TevAutomationDialogView';

/** Names the recording that has just ended, or drops it. */
export class TevAutomationSaveScriptView extends NameDialogView {
  static {
    Object.assign(this.prototype, {
      id: 'auto-save-script-view',
      template: 'Tev:automationSaveScriptTemplate',
      templateStrings: {
        title: 'Tev_AUTOMATION_SAVE_SCRIPT_VIEW_TITLE',
        message: 'Tev_AUTOMATION_SAVE_SCRIPT_VIEW_MSG',
        save: 'Tev_AUTOMATION_SAVE_SCRIPT_VIEW_SAVE',
        discard: 'Tev_AUTOMATION_SAVE_SCRIPT_VIEW_DISCARD',
      },
      events: { 'click #save': 'save', 'click #discard': 'discard' },
    });
  }

  save(): Promise<void> {
    return this.controller.saveScript(null, this);
  }

  async discard(): Promise<void> {
    // The recording is cleared only after a confirmation; otherwise the dialog stays open with the
    // name typed so far.
    const question = MessageRepo.display(MessageRepo.Dialog.Tev_AUTOMATION_CONFIRM_DISCARD);
    if (await isConfirmed(question)) this.controller.clearRecording(this);
  }
}

/*
 * Gives a filled-in but invalid number the module's own dialog, and leaves valid input to the base
 * class. An empty box passes unless it is mandatory.
 */
import { MessageRepo } from '@/core/messages';
import { NumericTextBox } from '@/core/widgets/NumericTextBox';
import { registerWidget } from '@/core/widgets/WidgetBase';

/** Explains in a dialog of the module's own which numbers it takes. */
class HHTrainingModuleNumericTextBox extends NumericTextBox {
  override validate(): boolean {
    if (!this.answer) return !this.mandatory;
    if (this.isInputValid) return super.validate();
    this.markInvalid();
    const { HHTrainingModule_150_NTB_OUT_OF_RANGE_ERROR: explanation } = MessageRepo.Dialog;
    // The result does not wait for the dialog; focus moves once it resolves.
    void MessageRepo.display(explanation).then(() => this.focusInvalid());
    return false;
  }
}

registerWidget('HHTrainingModuleNumericTextBox', HHTrainingModuleNumericTextBox);

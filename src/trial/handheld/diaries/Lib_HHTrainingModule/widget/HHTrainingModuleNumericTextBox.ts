import { MessageRepo } from '@/core/messages';
import { NumericTextBox } from '@/core/widgets/NumericTextBox';
import { registerWidget } from '@/core/widgets/WidgetBase';

/** Explains in a dialog of the module's own which numbers it takes. */
class HHTrainingModuleNumericTextBox extends NumericTextBox {
  override validate(): boolean {
    if (!this.answer) return !this.mandatory;
    if (this.isInputValid) return super.validate();
    this.markInvalid();
    void MessageRepo.display(MessageRepo.Dialog.HHTrainingModule_150_NTB_OUT_OF_RANGE_ERROR);
    return false;
  }
}

registerWidget('HHTrainingModuleNumericTextBox', HHTrainingModuleNumericTextBox);

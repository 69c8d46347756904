import { COOL } from '@/core/registry';
import { NumericTextBox } from '@/core/widgets/NumericTextBox';
import { registerWidget } from '@/core/widgets/WidgetBase';

const Base: typeof NumericTextBox = COOL.getClass('NumericTextBox', NumericTextBox);

/** Bounds that are still being worked out can't be judged: they are, once the model is complete. */
export default class Tev_NumericTextBox extends Base {
  override validateModel(validateForReal = false): void {
    if (validateForReal) super.validateModel();
  }

  override async setupModel(): Promise<void> {
    await super.setupModel();
    this.validateModel(true);
  }
}

registerWidget('NumericTextBox', Tev_NumericTextBox);

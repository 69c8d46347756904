/*
 * A password box that repeats another and shows no rule of its own.
 */
import { TempPasswordTextBox } from './TempPasswordTextBox';
import { registerWidget, type WidgetOptions } from './WidgetBase';

/** The same password once more. */
export class ConfirmationTextBox extends TempPasswordTextBox {
  constructor(options: WidgetOptions) {
    super(options);
    // Any changed response in the questionnaire redraws this box.
    this.listenTo(this.questionnaire.answers, 'change:response', this.showAnswer);
  }

  protected override get rule(): string {
    return '';
  }
}

registerWidget('ConfirmationTextBox', ConfirmationTextBox);

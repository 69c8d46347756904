/*
 * Fits the general choice widget to radio buttons, where a new choice replaces the recorded one.
 */
import { ChoiceWidget } from './ChoiceWidget';
import type { WidgetAnswer } from './types';
import { registerWidget } from './WidgetBase';

/** One answer of several. */
export class RadioButton extends ChoiceWidget {
  static {
    Object.assign(this.prototype, { events: { 'change input[type=radio]': 'respond' } });
  }

  protected get inputType() {
    return 'radio' as const;
  }

  protected isChosen({ value }: WidgetAnswer): boolean {
    return this.answer?.get('response') === value;
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    // The input's value is a position in the choices, not the answer: "2" records the value of
    // choices[2].
    this.record(this.choices[Number(event.target.value)].value);
    return super.respond(event);
  }
}

registerWidget('RadioButton', RadioButton);

import type Backbone from 'backbone';
import { ChoiceWidget } from './ChoiceWidget';
import type { WidgetAnswer } from './types';
import { registerWidget } from './WidgetBase';

/** Any number of answers. A ticked box has an answer of its own, an empty one has none. */
export class CheckBox extends ChoiceWidget {
  static {
    Object.assign(this.prototype, { events: { 'change input[type=checkbox]': 'respond' } });
  }

  protected get inputType() {
    return 'checkbox' as const;
  }

  protected isChosen(choice: WidgetAnswer): boolean {
    return this.answersOf(choice).length > 0;
  }

  private answersOf({ IT, value }: WidgetAnswer): Backbone.Model[] {
    return this.answers.filter(
      (answer) => answer.get('response') === value && (!IT || answer.get('IT') === IT),
    );
  }

  override respond(event: JQuery.TriggeredEvent): Promise<void> {
    const { value: position, checked } = event.target as HTMLInputElement;
    const choice = this.choices[Number(position)];
    if (checked) this.tick(choice);
    else this.removeAnswers(this.answersOf(choice));
    return super.respond(event);
  }

  private tick(choice: WidgetAnswer): void {
    const excluded = this.choices.filter(
      (other) => other !== choice && (excludes(choice, other) || excludes(other, choice)),
    );
    this.removeAnswers(excluded.flatMap((other) => this.answersOf(other)));
    this.addAnswer({ IT: choice.IT, response: choice.value });
  }
}

/** An answer names those that cannot stand beside it, or "All" of them. */
const excludes = ({ exclude = [] }: WidgetAnswer, other: WidgetAnswer): boolean =>
  exclude.includes('All') || exclude.includes(other.IT || other.value);

registerWidget('CheckBox', CheckBox);

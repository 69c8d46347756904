import { getStrings } from '../text';
import type { WidgetAnswer } from './types';
import { WidgetBase } from './WidgetBase';

/** Answers to choose from, each a native input with its text as a large button beside it. */
export abstract class ChoiceWidget extends WidgetBase {
  protected abstract get inputType(): 'radio' | 'checkbox';

  protected get choices(): WidgetAnswer[] {
    return this.model.get('answers') ?? [];
  }

  protected override async buildHTML(): Promise<string> {
    const keys = this.choices.map(({ text }) => text ?? '');
    const texts = await getStrings(keys, undefined, { namespace: this.questionnaire.id });
    const rows = texts.map((text, position) => this.choiceMarkup(text, position));
    return `<div class="choices">${rows.join('')}</div>`;
  }

  /** The text stands in an element named after the input, by which a choice is found again. */
  private choiceMarkup(text: string, position: number): string {
    const id = `${this.model.id}_${position}`;
    return `<label class="choice" for="${id}">
      <input type="${this.inputType}" id="${id}" name="${this.model.id}" value="${position}">
      <div class="choice-text btn-${id}">${text}</div>
    </label>`;
  }

  protected abstract isChosen(choice: WidgetAnswer): boolean;

  protected override showAnswer(): void {
    this.$('input').each((position, input) => {
      (input as HTMLInputElement).checked = this.isChosen(this.choices[position]);
    });
  }
}

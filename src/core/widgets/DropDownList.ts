/*
 * Turns the configured items into select options, looking their texts up in the questionnaire's
 * own namespace.
 */
import { getStrings } from '../text';
import { type SelectOption, SelectWidget } from './SelectWidget';
import { registerWidget } from './WidgetBase';

/** One answer from a configured list. */
export class DropDownList extends SelectWidget {
  protected async options(): Promise<SelectOption[]> {
    const items: SelectOption[] = this.model.get('items') ?? [];
    const keys = items.map(({ text }) => text);
    const texts = await getStrings(keys, undefined, { namespace: this.questionnaire.id });
    // Texts are paired with items by position, so neither list may be reordered in between.
    return items.map(({ value }, position) => ({ value, text: texts[position] }));
  }
}

registerWidget('DropDownList', DropDownList);

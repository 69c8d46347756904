/*
 * Filters each input before the base class responds to it. The class extends whatever the registry
 * holds for Tev_NumericTextBox, then registers itself under that name, so load order decides what
 * it builds on.
 */
import { QV } from '@/application';
import { COOL } from '@/core/registry';
import Tev_NumericTextBox from '@/Tev_Core/common/widgets/Tev_NumericTextBox';

const Base: typeof Tev_NumericTextBox = COOL.getClass('Tev_NumericTextBox', Tev_NumericTextBox);

/** A cell for a few digits: whatever else is typed or pasted never reaches the answer. */
export class WeightDiary_NumericTextBox extends Base {
  override sanitize(event: JQuery.TriggeredEvent): unknown {
    const input = event.target as HTMLInputElement;
    const typed: string = QV.Utilities.removeEmoji(input.value);
    const accepted = [...typed].filter((character) => this.checkEnteredKey(character));
    // Without a maxLength, or with 0, slice gets undefined and keeps everything.
    const text = accepted.slice(0, this.model.get('maxLength') || undefined).join('');
    if (input.value !== text) {
      input.value = '';
      input.value = text;
    }
    return this.respond(event);
  }
}

QV.Widget.WeightDiary_NumericTextBox = WeightDiary_NumericTextBox;
COOL.add('Tev_NumericTextBox', WeightDiary_NumericTextBox);

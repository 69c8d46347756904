/*
 * Narrows the combined picker to its date box by overriding the parts.
 */
import { DateTimePicker } from './DateTimePicker';
import { registerWidget } from './WidgetBase';

export class DatePicker extends DateTimePicker {
  protected override get parts() {
    return ['date'] as const;
  }
}

registerWidget('DatePicker', DatePicker);

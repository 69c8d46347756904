/*
 * Narrows the date and time picker to its time part and registers it.
 */
import { DateTimePicker } from './DateTimePicker';
import { registerWidget } from './WidgetBase';

export class TimePicker extends DateTimePicker {
  protected override get parts() {
    return ['time'] as const;
  }
}

registerWidget('TimePicker', TimePicker);

import { DatePicker } from './DatePicker';
import { registerWidget } from './WidgetBase';

/** A date that is stored as the calendar date alone. */
export class DateSpinner extends DatePicker {
  protected override responseOf([date]: string[]): string {
    return date;
  }
}

registerWidget('DateSpinner', DateSpinner);

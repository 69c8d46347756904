import { RadioButton } from './RadioButton';
import { registerWidget } from './WidgetBase';

/** One answer of several, under the name that the diaries use. */
export class CustomRadioButton extends RadioButton {}

registerWidget('CustomRadioButton', CustomRadioButton);

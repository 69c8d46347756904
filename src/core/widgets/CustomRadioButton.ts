import { RadioButton } from './RadioButton';
import { registerWidget } from './WidgetBase';

/** One answer of several, drawn as filled buttons. */
export class CustomRadioButton extends RadioButton {
  static {
    Object.assign(this.prototype, { className: 'custom-choice' });
  }
}

registerWidget('CustomRadioButton', CustomRadioButton);

import { CheckBox } from './CheckBox';
import { registerWidget } from './WidgetBase';

/** Any number of answers, drawn as filled buttons. */
export class CustomCheckBox extends CheckBox {
  static {
    Object.assign(this.prototype, { className: 'custom-choice' });
  }
}

registerWidget('CustomCheckBox', CustomCheckBox);

import { CheckBox } from './CheckBox';
import { registerWidget } from './WidgetBase';

/** Any number of answers, under another name. */
export class CustomCheckBox extends CheckBox {}

registerWidget('CustomCheckBox', CustomCheckBox);

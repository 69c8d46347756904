import { TextBox } from './TextBox';
import { registerWidget } from './WidgetBase';

/** The name of a new user. */
export class AddUserTextBox extends TextBox {}

registerWidget('AddUserTextBox', AddUserTextBox);

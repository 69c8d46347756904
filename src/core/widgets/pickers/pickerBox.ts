import $ from 'jquery';
import { attributeMarkup, type InputAttributes } from '../TextBox';
import type { WidgetBase } from '../WidgetBase';
import { type Picker, pick } from './PickerDialog';

/** How to recognise a box that opens a picker. */
export const PICKER_BOX = 'input.picker-box';

/**
 * A box that shows an answer as the user reads it and opens a picker, and the hidden input that holds the answer
 * itself. Whoever watches or plays back the page needs the input alone.
 */
export function pickerBoxMarkup(input: InputAttributes, className: string): string {
  const box = attributeMarkup({
    id: `${input.id}_box`,
    type: 'button',
    class: `form-control picker-box ${className}`,
    role: 'combobox',
    'aria-haspopup': 'dialog',
    'aria-expanded': 'false',
  });
  return `<input hidden ${attributeMarkup(input)}><input ${box}>`;
}

/** Opens a box's picker, and enters the choice as if by hand: whoever watches the page hears of it too. */
export async function chooseValue(
  widget: WidgetBase,
  input: HTMLElement,
  picker: Picker,
  event: 'input' | 'change',
  defaultTitle = '',
): Promise<void> {
  const { modalTitle, okButtonText = 'MODAL_OK_TEXT' } = widget.model.attributes;
  const keys = [modalTitle, okButtonText, 'CANCEL'];
  const [title, ok, cancel] = await Promise.all(keys.map((key) => widget.text(key)));
  const value = await pick(widget.el, { title: title.trim() || defaultTitle, ok, cancel }, picker);
  if (value !== undefined) $(input).val(value).trigger(event);
}

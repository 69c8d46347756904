import { attributeMarkup, type InputAttributes } from '../TextBox';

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

import $ from 'jquery';
import TomSelect from 'tom-select/base';
import type { LanguageItem } from '@/core/views/languages';
import 'tom-select/dist/css/tom-select.css';
import './languageDropDown.css';

type ListElement = HTMLSelectElement & { tomselect?: TomSelect };

/** Turns a list element into a list of languages, each in its own script; an earlier control makes way. */
export function attachLanguageDropDown(
  element: ListElement,
  items: LanguageItem[],
  template: (record: { item: LanguageItem }) => string,
): void {
  if (element.tomselect) {
    element.tomselect.destroy();
    element.replaceChildren();
  }
  const render = (item: LanguageItem): string => `<div>${template({ item })}</div>`;
  const control = new TomSelect(element, {
    options: items,
    items: items.filter(({ selected }) => selected).map(({ id }) => id),
    valueField: 'id',
    maxItems: 1,
    controlInput: null as any,
    render: { item: render, option: render },
  });
  // Readers have the control in its place.
  element.setAttribute('aria-hidden', 'true');
  $(element)
    .off('change.dropDown')
    .on('change.dropDown', () => control.setValue(element.value, true));
}

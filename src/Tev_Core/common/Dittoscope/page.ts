import $ from 'jquery';

/**
 * The elements that a selector matches, in the page or in a picture within it. It only ever selects: scripts come from
 * elsewhere, and what is no text, such as a list of markup, would be built.
 */
export const find = (selector: unknown, root: Document = document): JQuery<HTMLElement> =>
  $(root).find(typeof selector === 'string' ? selector : '') as any;

/** The text of an element as it stands on the page. Without a look at the layout, which would hold the app up. */
export const visibleText = (element: Element | null | undefined): string =>
  (element?.textContent ?? '').replace(/\s+/g, ' ');

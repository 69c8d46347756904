import $ from 'jquery';

/** The page's elements that a selector matches. It only ever selects: markup in a script is no selector. */
export const find = (selector: string | null): JQuery<HTMLElement> => $(document).find(selector ?? '') as any;

/** The text of an element as it stands on the page. Without a look at the layout, which would hold the app up. */
export const visibleText = (element: Element | null | undefined): string =>
  (element?.textContent ?? '').replace(/\s+/g, ' ');

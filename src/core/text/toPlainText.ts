/** What a reader sees of a text with markup, for places that show none. */
export const toPlainText = (markup: string): string =>
  new DOMParser().parseFromString(markup, 'text/html').body.textContent?.trim() ?? '';

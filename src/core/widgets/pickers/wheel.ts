/*
 * Draws a list box that is turned by scrolling, tapping or keys, and gives a Picker that reads the
 * value of the chosen item. The index in "chosen" is the shared state: choose() sets and marks it,
 * and turnTo() also scrolls the list there. The list needs at least one item.
 */
import type { Picker } from './PickerDialog';

export interface WheelItem {
  value: string;
  /** Markup. */
  text: string;
}

/**
 * How many rows a key moves. The infinite steps end at the first or last row, because choose()
 * limits the index.
 */
const KEYS: Record<string, number> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -10,
  PageDown: 10,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

/** A list that turns under the thumb, and comes to rest with one item in the middle: the chosen one. */
export const wheel =
  (items: readonly WheelItem[], start: string, label: string): Picker =>
  (place) => {
    const options = items.map(({ text }, index) => `<li role="option" id="wheel_${index}">${text}</li>`);
    const name = label.trim() ? 'wheel-label' : place.closest('dialog')?.getAttribute('aria-labelledby');
    place.innerHTML = `
      <p id="wheel-label" class="widget-label">${label}</p>
      <ul class="wheel" role="listbox" tabindex="0" aria-labelledby="${name}">
        ${options.join('')}
      </ul>`;
    const list = place.querySelector('ul')!;
    const rows = [...list.children] as HTMLElement[];
    // The distance between rows, measured at each use. It falls back to 1 where there is no layout
    // or only one row, so that no division by zero follows.
    const rowHeight = (): number => (rows.at(-1)!.offsetTop - rows[0].offsetTop) / (rows.length - 1) || 1;
    let chosen = -1;

    const choose = (index: number): void => {
      chosen = Math.min(Math.max(index, 0), rows.length - 1);
      rows.forEach((row, position) => {
        row.setAttribute('aria-selected', String(position === chosen));
      });
      list.setAttribute('aria-activedescendant', rows[chosen].id);
    };
    const turnTo = (index: number): void => {
      choose(index);
      // This sets off the scroll listener, which rounds the position back to the same row.
      list.scrollTop = chosen * rowHeight();
    };

    list.addEventListener('scroll', () => choose(Math.round(list.scrollTop / rowHeight())));
    list.addEventListener('click', ({ target }) => {
      const index = rows.indexOf(target as HTMLElement);
      if (index >= 0) turnTo(index);
    });
    list.addEventListener('keydown', (event) => {
      if (!(event.key in KEYS)) return;
      // Otherwise the browser would scroll the list by its own amount as well.
      event.preventDefault();
      turnTo(chosen + KEYS[event.key]);
    });
    // A start that is not among the items gives -1, which choose() raises to the first row.
    turnTo(items.findIndex(({ value }) => value === start));
    return () => items[chosen].value;
  };

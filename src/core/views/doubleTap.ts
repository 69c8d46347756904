/** How far a second tap may be from the first, in milliseconds and pixels, to belong to it. */
const LONGEST_PAUSE = 500;
const LONGEST_WAY = 40;

/** What the person has before them: each picker, message, diary screen and page brings an element of its own. */
const inFront = (): Element | null =>
  document.querySelector('dialog[open]') ??
  document.querySelector('#modal-body') ??
  document.querySelector('section.screen') ??
  document.querySelector('.page-title');

let last: { event: PointerEvent; screen: Element | null } | undefined;

/** The browser tells a mouse's double clicks by itself; with fingers it expects them faster than many people tap. */
function belongsToLast(event: PointerEvent): boolean {
  if (!last || (event.pointerType === 'mouse' && event.detail < 2)) return false;
  const { timeStamp, clientX, clientY } = last.event;
  const way = Math.hypot(event.clientX - clientX, event.clientY - clientY);
  return event.timeStamp - timeStamp <= LONGEST_PAUSE && way <= LONGEST_WAY;
}

/**
 * The second tap of a double tap never presses what the first one has just brought under the finger. Clicks by key
 * or by script have no count, and always hold.
 */
document.addEventListener(
  'click',
  (event) => {
    const isTap = event.detail > 0 && (event.target as Element).closest('.page, #modal');
    if (!isTap) return;
    const screen = inFront();
    if (belongsToLast(event) && last?.screen !== screen) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else last = { event, screen };
  },
  { capture: true },
);

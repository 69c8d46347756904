/*
 * Draws a time of day as units with a plus and a minus button each, and gives a Picker that reads
 * it back. The time is one number of minutes since midnight, which the buttons change through
 * turn() and from which both the display and the result are made. onPress decides when a press, a
 * hold or a key makes a step.
 */
import { zeroPad } from '../../dates/dates';
import { formatPattern } from '../../dates/formatPattern';
import { strings } from '../../text';
import type { Picker } from './PickerDialog';

/**
 * Times and steps are counted in minutes.
 */
const HOUR = 60;
const DAY = 24 * HOUR;
/** Milliseconds until a held button goes on by itself, and between its steps. */
const HELD_AFTER = 500;
const HELD_STEP = 100;

/** Steps at each press, and on and on while the button is held. */
function onPress(button: HTMLElement, step: () => void): void {
  let timer: ReturnType<typeof setTimeout>;
  let wasHeld = false;
  const repeat = (): void => {
    // A button taken off the page while held may get no pointerup, so the repeating ends here.
    if (!button.isConnected) return;
    wasHeld = true;
    step();
    timer = setTimeout(repeat, HELD_STEP);
  };
  button.addEventListener('pointerdown', () => {
    wasHeld = false;
    timer = setTimeout(repeat, HELD_AFTER);
  });
  for (const type of ['pointerup', 'pointerleave', 'pointercancel']) {
    button.addEventListener(type, () => clearTimeout(timer));
  }
  // A click also ends a hold, which has made its steps already. Keys send a click without pointer
  // events, so a single step belongs here and not in pointerdown.
  button.addEventListener('click', () => {
    if (!wasHeld) step();
    wasHeld = false;
  });
}

/** A time of day, "08:15", whose hours and minutes have a plus and a minus each. */
export const clock =
  (start: string): Picker =>
  (place) => {
    const labels = strings.dates({ dates: {} });
    const isHalved = strings.dates({ dateConfigs: {} }).timeFormat === 12;
    const [, hours, minutes] = labels.durationLabel ?? [];
    // The size is what one press adds in minutes. For the half of the day it is 720, so plus and
    // minus both switch it.
    const units = [
      { pattern: isHalved ? '%l' : '%k', size: HOUR, name: hours },
      { pattern: '%M', size: 1, name: minutes },
      ...(isHalved ? [{ pattern: '%p', size: DAY / 2, name: labels.meridiem.join('/') }] : []),
    ];
    // The start must hold hour and minute: "08:15" gives 8 * 60 + 15 = 495.
    const [hour, minute] = start.split(':').map(Number);
    let time = hour * HOUR + minute;

    const button = (sign: string, name = '') =>
      `<button type="button" class="btn" aria-label="${name} ${sign}">${sign}</button>`;
    place.innerHTML = `<div class="clock" dir="ltr">${units
      .map(({ name }) => `<div>${button('+', name)}<output></output>${button('−', name)}</div>`)
      .join('')}</div>`;
    const outputs = place.querySelectorAll('output');
    const buttons = place.querySelectorAll('button');

    const turn = (by: number): void => {
      // Adding a day first keeps the remainder from being negative: an hour before 00:30 is (30 -
      // 60 + 1440) % 1440 = 1410, or 23:30.
      time = (time + by + DAY) % DAY;
      units.forEach(({ pattern }, index) => {
        outputs[index].value = formatPattern(new Date(2000, 0, 1, 0, time), pattern, labels);
      });
    };
    units.forEach(({ size }, index) => {
      // The buttons stand in pairs, plus before minus, in the order of the units.
      onPress(buttons[index * 2], () => turn(size));
      onPress(buttons[index * 2 + 1], () => turn(-size));
    });
    turn(0);
    // The result has 24 hours even when the display has 12: 795 gives "13:15".
    return () => `${zeroPad(Math.floor(time / HOUR), 2)}:${zeroPad(time % HOUR, 2)}`;
  };

import flatpickr from 'flatpickr';
import { strings } from '../../text';
import type { Picker } from './PickerDialog';

/** The names and the week of the current language; the calendar's own ones are English. */
export function calendarLocale(): flatpickr.Options.Options['locale'] {
  const labels = strings.dates({ dates: {} });
  if (!labels.monthsOfYear) return undefined;
  return {
    firstDayOfWeek: strings.dates({ dateConfigs: {} }).calStartDay ?? 0,
    weekdays: { shorthand: labels.daysOfWeekShort, longhand: labels.daysOfWeek },
    months: { shorthand: labels.monthsOfYearShort, longhand: labels.monthsOfYear },
  } as flatpickr.Options.Options['locale'];
}

interface Days {
  /** The day that is chosen at first. Days are ISO text; "" stands for none. */
  start: string;
  min: string;
  max: string;
}

/** What the calendar leaves out for those who can't see it or use no finger. */
function explainDay(day: HTMLElement): void {
  const is = (name: string): boolean => day.classList.contains(name);
  day.setAttribute('role', 'button');
  day.setAttribute('aria-pressed', String(is('selected')));
  day.setAttribute('aria-disabled', String(is('flatpickr-disabled')));
  if (is('selected') || is('today')) day.tabIndex = 0;
}

function explainArrows(place: HTMLElement): void {
  const { prevMonth, nextMonth } = strings.dates({ dates: {} });
  for (const [selector, name] of [
    ['.flatpickr-prev-month', prevMonth],
    ['.flatpickr-next-month', nextMonth],
  ]) {
    const arrow = place.querySelector(selector)!;
    arrow.setAttribute('role', 'button');
    if (name) arrow.setAttribute('aria-label', name);
  }
}

/** A month in which a day is tapped. */
export const calendar =
  ({ start, min, max }: Days): Picker =>
  (place) => {
    const input = document.createElement('input');
    input.hidden = true;
    place.append(input);
    const picker = flatpickr(input, {
      inline: true,
      animate: false,
      closeOnSelect: false,
      monthSelectorType: 'static',
      locale: calendarLocale(),
      // By itself it takes the day on which the app was started for today.
      now: new Date(),
      defaultDate: start || undefined,
      minDate: min || undefined,
      maxDate: max || undefined,
      onDayCreate: (_dates, _text, _picker, day) => explainDay(day),
      onChange: (_dates, _text, { selectedDateElem }) => {
        // The days were drawn anew, and the focus went with the old ones.
        selectedDateElem?.focus();
        place.dispatchEvent(new Event('change'));
      },
    });
    explainArrows(place);
    place.closest('dialog')?.addEventListener('close', () => picker.destroy());
    return () => input.value;
  };

/**
 * Formats a time with two-digit parts and shows it in the dashboard's header. The display can be
 * refreshed as often as the time changes: the button is added once, and later calls replace only
 * the text.
 */
const two = (value: number): string => String(value).padStart(2, '0');

/** "03/07/2025 09:05" */
export function clockText(time: Date): string {
  // Months count from 0, so March is 2 and becomes "03".
  const date = [two(time.getMonth() + 1), two(time.getDate()), time.getFullYear()].join('/');
  return `${date} ${two(time.getHours())}:${two(time.getMinutes())}`;
}

/** Writes the app's time into the dashboard's header, where there is one, beside the button that changes it. */
export function showClock(time: Date, onSetTime: () => void): void {
  const container = document.querySelector('#timeTravel');
  if (!container) return;
  // While the button exists it keeps the callback of the call that made it; a later one isn't
  // attached.
  if (!container.querySelector('#setTimeTravel')) {
    const button = Object.assign(document.createElement('button'), {
      type: 'button',
      id: 'setTimeTravel',
      className: 'btn btn-link',
      textContent: 'Set Time',
    });
    button.addEventListener('click', onSetTime);
    container.append(button);
  }
  const title = container.querySelector('.ui-title');
  if (title) title.textContent = clockText(time);
}

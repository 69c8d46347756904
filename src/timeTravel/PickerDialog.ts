import flatpickr from 'flatpickr';
import { QV } from '@/application';
import { strings } from '@/core/text';

export type PickerMode = 'date' | 'time';

const INPUTS: Record<PickerMode, string> = { date: 'timeTravelDateBox', time: 'timeTravelTimeBox' };

/** The hidden input that carries what was picked. */
export const pickerInput = (mode: PickerMode): HTMLInputElement | null =>
  document.querySelector(`#${INPUTS[mode]}`);

export function addPickerInputs(): void {
  for (const mode of ['time', 'date'] as const) {
    if (pickerInput(mode)) continue;
    const input = Object.assign(document.createElement('input'), {
      type: 'text',
      id: INPUTS[mode],
      hidden: true,
    });
    document.body.prepend(input);
  }
}

function pickerOptions(mode: PickerMode): flatpickr.Options.Options {
  if (mode === 'time') {
    return { noCalendar: true, enableTime: true, time_24hr: true, minuteIncrement: 1, dateFormat: 'H:i' };
  }
  const labels = strings.dates({ dates: {} });
  const locale = labels.monthsOfYear && {
    firstDayOfWeek: strings.dates({ dateConfigs: {} }).calStartDay ?? 0,
    weekdays: { shorthand: labels.daysOfWeekShort, longhand: labels.daysOfWeek },
    months: { shorthand: labels.monthsOfYearShort, longhand: labels.monthsOfYear },
  };
  return {
    dateFormat: 'Y-n-j',
    minDate: new Date(1900, 0, 1),
    maxDate: new Date(2100, 11, 31),
    ...(locale && { locale: locale as flatpickr.Options.Options['locale'] }),
  };
}

/** What the header shows: the calendar itself marks no day. */
function describe([picked]: Date[]): string {
  const { language, locale } = QV.Preferred;
  return picked?.toLocaleDateString(language && `${language}-${locale}`, { dateStyle: 'medium' }) ?? '';
}

function buildDialog(mode: PickerMode): HTMLDialogElement {
  const labels = strings.dates({ dates: {} });
  const [title, set] =
    mode === 'date'
      ? [labels.titleDateDialogLabel, labels.setDateButtonLabel]
      : [labels.titleTimeDialogLabel, labels.setTimeButtonLabel];
  const dialog = document.createElement('dialog');
  dialog.className = 'modal-box time-travel-picker';
  dialog.setAttribute('aria-labelledby', 'timeTravelPickerTitle');
  dialog.innerHTML = `
    <h2 id="timeTravelPickerTitle" class="modal-title"></h2>
    <output></output>
    <div class="picker"></div>
    <div class="modal-buttons">
      <button type="button" class="btn" value=""></button>
      <button type="button" class="btn btn-primary" value="set"></button>
    </div>`;
  dialog.querySelector('h2')!.textContent = title ?? '';
  const [cancelButton, setButton] = dialog.querySelectorAll('button');
  void QV.getStrings('CANCEL', (text: string) => {
    cancelButton.textContent = text;
  });
  setButton.textContent = set ?? '';
  return dialog;
}

/**
 * Lets the user pick a date ("2025-3-7") or a time ("9:05"), starting from a preset. Once the dialog has closed
 * the picker's input holds the choice, or nothing when the user cancelled.
 */
export async function pick(mode: PickerMode, preset: string): Promise<void> {
  const input = pickerInput(mode);
  if (!input) return;
  const dialog = buildDialog(mode);
  document.body.append(dialog);
  const showPicked = (dates: Date[]): void => {
    if (mode === 'date') dialog.querySelector('output')!.value = describe(dates);
  };
  const picker = flatpickr(input, {
    ...pickerOptions(mode),
    inline: true,
    animate: false,
    appendTo: dialog.querySelector<HTMLElement>('.picker')!,
    defaultDate: preset,
    onReady: showPicked,
    onChange: showPicked,
  });
  const choice = await new Promise<string>((resolve) => {
    for (const button of dialog.querySelectorAll<HTMLButtonElement>('.modal-buttons button')) {
      button.addEventListener('click', () => dialog.close(button.value));
    }
    // The calendar would keep the Escape key to itself.
    const closeOnEscape = ({ key }: KeyboardEvent): void => {
      if (key === 'Escape') dialog.close();
    };
    dialog.addEventListener('keydown', closeOnEscape, { capture: true });
    dialog.addEventListener('close', () => resolve(dialog.returnValue));
    dialog.showModal();
  });
  const value = choice === 'set' ? input.value : '';
  picker.destroy();
  dialog.remove();
  input.value = value;
}

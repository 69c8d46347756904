/*
 * Shows a flatpickr calendar or clock in a modal dialog and leaves the choice as text in a hidden
 * input, one for each mode. The inputs have to be added first: without its input, a pick ends at
 * once and shows no dialog. While the dialog is open the picker writes each change into the input,
 * so the input's text counts as the result only once the pick has finished.
 */
import flatpickr from 'flatpickr';
import { QV } from '@/application';
import { getText, strings } from '@/core/text';
import { calendarLocale } from '@/core/widgets/pickers/calendar';
import { buildPickerDialog, showPickerDialog } from '@/core/widgets/pickers/PickerDialog';

export type PickerMode = 'date' | 'time';

const INPUTS: Record<PickerMode, string> = { date: 'timeTravelDateBox', time: 'timeTravelTimeBox' };

/** The hidden input that carries what was picked. */
export const pickerInput = (mode: PickerMode): HTMLInputElement | null =>
  document.querySelector(`#${INPUTS[mode]}`);

export function addPickerInputs(): void {
  for (const mode of ['time', 'date'] as const) {
    // A repeated call keeps the inputs that are there, so their ids stay unique.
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
  // Month and day have no leading zeros: 7 March 2025 gives "2025-3-7". Months count from 0 in the
  // limits, so the last day is 31 December 2100.
  return {
    dateFormat: 'Y-n-j',
    minDate: new Date(1900, 0, 1),
    maxDate: new Date(2100, 11, 31),
    locale: calendarLocale(),
  };
}

/** What the header shows: the calendar itself marks no day. */
function describe([picked]: Date[]): string {
  const { language, locale } = QV.Preferred;
  // An undefined language leaves the format to the browser's own locale. With "en" and "US" the
  // tag is "en-US". Without a picked day the text is empty.
  return picked?.toLocaleDateString(language && `${language}-${locale}`, { dateStyle: 'medium' }) ?? '';
}

async function buildDialog(mode: PickerMode): Promise<HTMLDialogElement> {
  const labels = strings.dates({ dates: {} });
  const [title, ok] =
    mode === 'date'
      ? [labels.titleDateDialogLabel, labels.setDateButtonLabel]
      : [labels.titleTimeDialogLabel, labels.setTimeButtonLabel];
  const dialog = buildPickerDialog({ title, ok, cancel: await getText('CANCEL') });
  dialog.classList.add('time-travel-picker');
  return dialog;
}

/**
 * Lets the user pick a date ("2025-3-7") or a time ("9:05"), starting from a preset. Once the dialog has closed
 * the picker's input holds the choice, or nothing when the user cancelled.
 */
export async function pick(mode: PickerMode, preset: string): Promise<void> {
  const input = pickerInput(mode);
  if (!input) return;
  const dialog = await buildDialog(mode);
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
  // The text is read before the picker is destroyed and written back at the end, so the result
  // doesn't depend on what the teardown does to the input. After a cancel this also wipes what the
  // picker wrote meanwhile.
  const value = (await showPickerDialog(dialog)) ? input.value : '';
  picker.destroy();
  dialog.remove();
  input.value = value;
}

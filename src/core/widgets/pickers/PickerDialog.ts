export interface PickerTexts {
  title?: string;
  cancel: string;
  ok: string;
}

/** Draws what is chosen from, and gives a way to read the choice; "" while there is none. */
export type Picker = (place: HTMLElement) => () => string;

/**
 * The dialog in which a date, a time or a number is chosen. The browser keeps the focus in it and gives it back. It is
 * no view: what happens within is nobody's business until the choice is made.
 */
export function buildPickerDialog({ title = '', cancel, ok }: PickerTexts): HTMLDialogElement {
  const dialog = document.createElement('dialog');
  dialog.className = 'modal-box picker-dialog';
  const hasTitle = title.trim() !== '';
  dialog.innerHTML = `
    ${hasTitle ? `<h2 id="picker-title" class="modal-title">${title}</h2>` : ''}
    <output></output>
    <div class="picker"></div>
    <div class="modal-buttons">
      <button type="button" class="btn" value="">${cancel}</button>
      <button type="button" class="btn btn-primary" value="set">${ok}</button>
    </div>`;
  if (hasTitle) dialog.setAttribute('aria-labelledby', 'picker-title');
  for (const button of dialog.querySelectorAll<HTMLButtonElement>('.modal-buttons button')) {
    button.addEventListener('click', () => dialog.close(button.value));
  }
  // The calendar would keep the Escape key to itself.
  const closeOnEscape = ({ key }: KeyboardEvent): void => {
    if (key === 'Escape') dialog.close();
  };
  dialog.addEventListener('keydown', closeOnEscape, { capture: true });
  return dialog;
}

/** Resolves when the dialog has closed: true when the user has set a choice. */
export function showPickerDialog(dialog: HTMLDialogElement): Promise<boolean> {
  return new Promise((resolve) => {
    dialog.addEventListener('close', () => resolve(dialog.returnValue === 'set'));
    dialog.showModal();
  });
}

/** Lets the user choose, and gives the choice; nothing when she cancels. The dialog goes with its parent. */
export async function pick(parent: Element, texts: PickerTexts, draw: Picker): Promise<string | undefined> {
  const dialog = buildPickerDialog(texts);
  const name = parent.closest('[aria-labelledby]')?.getAttribute('aria-labelledby');
  if (name && !texts.title?.trim()) dialog.setAttribute('aria-labelledby', name);
  parent.append(dialog);
  const closed = showPickerDialog(dialog);
  const place = dialog.querySelector<HTMLElement>('.picker')!;
  const read = draw(place);
  const ok = dialog.querySelector<HTMLButtonElement>('[value=set]')!;
  const allow = (): void => {
    ok.disabled = read() === '';
  };
  place.addEventListener('change', allow);
  allow();
  place.querySelector<HTMLElement>('[tabindex="0"], button')?.focus();
  const isSet = await closed;
  dialog.remove();
  return isSet ? read() : undefined;
}

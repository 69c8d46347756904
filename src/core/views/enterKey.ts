const FIELDS = 'input:not([type=checkbox], [type=radio], [type=range], [type=button])';

/**
 * The Enter or Go key in a field presses the screen's main button, wherever that stands. Where it belongs to the
 * field's own form, the browser does so by itself.
 */
document.addEventListener('keydown', (event) => {
  const field = event.target as HTMLInputElement;
  if (event.key !== 'Enter' || event.isComposing || !field.matches?.(FIELDS)) return;
  const button = field.closest('.page')?.querySelector<HTMLButtonElement>('.btn-primary');
  if (!button || (button.type === 'submit' && button.form === field.form)) return;
  event.preventDefault();
  button.click();
});

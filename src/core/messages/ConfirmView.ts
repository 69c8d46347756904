import { getText } from '../text';
import { type DialogContent, DialogView } from './DialogView';

/** Asks; its promise resolves on OK and rejects on cancel. */
export class ConfirmView extends DialogView {
  override async show(content: Omit<DialogContent, 'ok'> & { ok?: string }): Promise<void> {
    const ok = content.ok || (await getText('MODAL_OK_TEXT'));
    return super.show({ ...content, ok, cancel: content.cancel || (await getText('CANCEL')) });
  }
}

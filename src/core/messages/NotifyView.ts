import { getText } from '../text';
import { type DialogContent, DialogView } from './DialogView';

/** Tells something; its promise settles when the message is closed. */
export class NotifyView extends DialogView {
  override async show(content: Omit<DialogContent, 'cancel' | 'ok'> & { ok?: string }): Promise<void> {
    const { header, body, type } = content;
    return super.show({ header, body, type, ok: content.ok || (await getText('MODAL_OK_TEXT')) });
  }
}

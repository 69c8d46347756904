import { getText, toPlainText } from '../text';
import type { TextKey } from '../text/types';
import { Banner } from './Banner';
import { ConfirmView } from './ConfirmView';
import { NotifyView } from './NotifyView';
import type { DialogTexts, NoticeType, ShowMessage } from './types';

/** The texts of a dialog in the language of the moment at which it shows. */
async function contentOf({ header, message, ok, cancel, type, safe }: DialogTexts) {
  const textOf = async (key?: TextKey) => (key ? getText(key) : undefined);
  return {
    header: await textOf(header),
    body: await getText(message),
    ok: await textOf(ok),
    cancel: await textOf(cancel),
    type,
    safe,
  };
}

/** Make a message of string keys, to be registered or shown at once. */
export const MessageHelpers = {
  notifyDialogCreator:
    (texts: DialogTexts): ShowMessage =>
    async () =>
      new NotifyView().show(await contentOf(texts)),

  confirmDialogCreator:
    (texts: DialogTexts): ShowMessage =>
    async () =>
      new ConfirmView().show(await contentOf(texts)),

  bannerCreator:
    ({ message, type }: { message: TextKey; type: NoticeType }): ShowMessage =>
    async () =>
      Banner.show({ text: toPlainText(await getText(message)), type }),
};

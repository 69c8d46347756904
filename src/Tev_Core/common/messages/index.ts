/*
 * Supplies the dialog for a bad model encryption, with its header, message and button given as
 * text keys in the Tev namespace.
 */
import { MessageHelpers } from '@/core/messages';
import type { StudyDesignFragment } from '@/core/StudyDesign';

const text = (key: string) => ({ namespace: 'Tev', key });

export default {
  messages: [
    {
      type: 'Dialog',
      key: 'Tev_BAD_MODEL_ENCRYPTION',
      message: MessageHelpers.notifyDialogCreator({
        header: text('Tev_BAD_MODEL_ENCRYPTION_HEADER'),
        message: text('Tev_BAD_MODEL_ENCRYPTION_MESSAGE'),
        ok: text('OK'),
      }),
    },
  ],
} satisfies StudyDesignFragment;

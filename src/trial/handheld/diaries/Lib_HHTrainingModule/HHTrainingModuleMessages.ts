/*
 * Defines two notices with an OK button, one for a number out of range and one for a missing loop
 * entry. Their texts are keys in the module's own namespace, so the wording is kept with its
 * translations.
 */
import { MessageHelpers } from '@/core/messages';
import type { StudyDesignFragment } from '@/core/StudyDesign';

const text = (key: string) => ({ namespace: 'HHTrainingModule', key });

export default {
  messages: [
    {
      type: 'Dialog',
      key: 'HHTrainingModule_150_NTB_OUT_OF_RANGE_ERROR',
      message: MessageHelpers.notifyDialogCreator({
        header: text('HHTrainingModule_150_NTB_OUT_OF_RANGE_POP_UP_HEADER_TEXT'),
        message: text('HHTrainingModule_150_NTB_OUT_OF_RANGE_POP_UP_BODY_TEXT'),
        ok: text('OK'),
      }),
    },
    {
      type: 'Dialog',
      key: 'NO_LOOP_ENTRY',
      message: MessageHelpers.notifyDialogCreator({
        message: text('NO_LOOP_ENTRY_POP_UP_TEXT'),
        ok: text('OK'),
        type: 'error',
      }),
    },
  ],
} satisfies StudyDesignFragment;

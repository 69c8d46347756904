/*
 * Declares the tool's dialogs as message records built by three small helpers. A notice can merely
 * be acknowledged, while a question or a difference is a confirmation whose answer the caller can
 * act on. The choice of helper thus settles whether the tester can get past a message.
 */
import { MessageHelpers } from '@/core/messages';
import type { MessageRecord } from '@/core/messages/types';

const HEADER = 'Tev_AUTOMATION';

/**
 * The key serves twice, as the name of the record and as the id of the text it shows, so renaming
 * one means renaming the other.
 */
const notice = (key: string): MessageRecord => ({
  type: 'Dialog',
  key,
  message: MessageHelpers.notifyDialogCreator({ header: HEADER, message: key, type: 'warning' }),
});

const question = (key: string): MessageRecord => ({
  type: 'Dialog',
  key,
  message: MessageHelpers.confirmDialogCreator({ header: HEADER, message: key, type: 'warning' }),
});

/** Something differs from the recording, which the tester may pass over. */
const difference = (key: string): MessageRecord => ({
  type: 'Dialog',
  key,
  message: MessageHelpers.confirmDialogCreator({ header: HEADER, message: key, ok: 'Tev_AUTOMATION_PLAY' }),
});

/**
 * Study version, browser and clinical trial may differ from the recording if the tester agrees.
 * Modality, role and starting view are notices, which offer no way to play on.
 */
export const automationMessages_Common: MessageRecord[] = [
  notice('Tev_AUTOMATION_SCRIPT_EXISTS'),
  notice('Tev_AUTOMATION_STATE_EXISTS'),
  notice('Tev_AUTOMATION_FILE_NOT_FOUND'),
  notice('Tev_AUTOMATION_NOT_ON_FORCED_STARTING_VIEW_PB'),
  notice('Tev_AUTOMATION_NOT_ON_FORCED_STARTING_VIEW_REC'),
  question('Tev_AUTOMATION_CONFIRM_DELETE_SCRIPT'),
  question('Tev_AUTOMATION_CONFIRM_DELETE_STATE'),
  question('Tev_AUTOMATION_CONFIRM_STOP_RECORDING'),
  question('Tev_AUTOMATION_CONFIRM_STOP_PLAYBACK'),
  question('Tev_AUTOMATION_CONFIRM_DISCARD'),
  notice('Tev_AUTOMATION_CANNOT_TOGGLE'),
  difference('Tev_AUTOMATION_STUDY_VERSION_DIFF'),
  difference('Tev_AUTOMATION_BROWSER_NAME_DIFF'),
  difference('Tev_AUTOMATION_BROWSER_VERSION_DIFF'),
  difference('Tev_AUTOMATION_CLINICAL_TRIAL_DIFF'),
  notice('Tev_AUTOMATION_MODALITY_DIFF'),
  notice('Tev_AUTOMATION_ROLE_DIFF'),
  notice('Tev_AUTOMATION_STARTING_VIEW_INCORRECT'),
  {
    type: 'Dialog',
    key: 'Tev_AUTOMATION_CONFIRM_LOAD_STATE',
    message: MessageHelpers.confirmDialogCreator({
      header: 'Tev_AUTOMATION_CONFIRM_LOAD_STATE_HEADER',
      message: 'Tev_AUTOMATION_CONFIRM_LOAD_STATE_MSG',
      ok: 'Tev_AUTOMATION_CONFIRM_LOAD_STATE_LOAD',
    }),
  },
];

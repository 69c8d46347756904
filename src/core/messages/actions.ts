import { QV } from '@/application';
import { Ruvex } from '../rules';
import { MessageHelpers } from './MessageHelpers';
import { MessageRepo } from './MessageRepo';
import { displayMessage, removeMessage } from './waitNotice';

/** Shows the dialog that is registered under the key. */
QV.Actions.notify = ({ key }: { key: string }) => MessageRepo.display(MessageRepo.Dialog[key]);

/** Asks, with the text of the key itself, whether something is to be given up. */
QV.Actions.confirm = ({ key }: { key: string }) =>
  MessageHelpers.confirmDialogCreator({
    header: 'PLEASE_CONFIRM',
    message: key,
    ok: 'YES',
    cancel: 'NO',
    safe: 'cancel',
  })();

Ruvex.action('displayMessage', displayMessage);
Ruvex.action('removeMessage', removeMessage);

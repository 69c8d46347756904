import { Banner } from '../messages/Banner';
import { MessageHelpers } from '../messages/MessageHelpers';
import { whileBusy } from '../messages/Spinner';
import { removeMessage } from '../messages/waitNotice';
import { fireTrigger } from '../rules';
import { isTrainer } from '../session';
import { Transmissions } from '../storage/models/Transmission';
import { isStudyOnline } from '../transmit/connection';
import { queueEvents, transmitAll } from '../transmit/queue';
import { withinTime } from '../withinTime';

/** seconds; what takes longer goes on behind the scenes */
const LONGEST_SENDING = 60;

type SendingTrigger = 'LOGIN:Sync' | 'DASHBOARD:Transmit' | 'TOOLBOX:Transmit';

/** The number of completed forms that the back end doesn't have yet. */
export async function countUnsent(): Promise<number> {
  const queue = await Transmissions.fetchCollection();
  return queue.filter((record) => record.get('method') === 'transmitQuestionnaire').length;
}

const sent = MessageHelpers.bannerCreator({ message: 'UPDATE_SUCCESS', type: 'success' });
const notSent = MessageHelpers.notifyDialogCreator({
  header: 'UPDATE_FAILURE',
  message: 'UPDATE_FAILED',
  type: 'error',
});

/** Sends what is stored, lets the study's rules sync, and says truthfully how it went. */
export async function sendForms(trigger: SendingTrigger, view: unknown): Promise<void> {
  Banner.closeAll();
  let failed = false;
  const noteFailure = () => {
    failed = true;
  };
  const complete = await whileBusy(async () => {
    // A sync that failed leaves nothing in the queue.
    queueEvents.on('failed', noteFailure);
    try {
      await fireTrigger(trigger, undefined, view);
      if (!isTrainer() && !(await isStudyOnline())) return false;
      return (await withinTime(LONGEST_SENDING, transmitAll())) === 0 && !failed;
    } catch {
      return false;
    } finally {
      queueEvents.off('failed', noteFailure);
      // A study's rule may leave its wait notice standing.
      removeMessage();
    }
  });
  await (complete ? sent() : notSent());
}

import { MessageHelpers } from '../messages/MessageHelpers';
import { whileBusy } from '../messages/Spinner';
import { removeMessage } from '../messages/waitNotice';
import { fireTrigger } from '../rules';
import { Transmissions } from '../storage/models/Transmission';
import { isOnline } from '../transmit/connection';
import { transmitAll } from '../transmit/queue';

type Place = 'LOGIN' | 'DASHBOARD' | 'TOOLBOX';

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
export async function sendForms(place: Place, view: unknown): Promise<void> {
  const complete = await whileBusy(async () => {
    try {
      await fireTrigger(`${place}:Transmit`, undefined, view);
      if (!(await isOnline())) return false;
      return (await transmitAll()) === 0;
    } catch {
      return false;
    } finally {
      // A study's rule may leave its wait notice standing.
      removeMessage();
    }
  });
  await (complete ? sent() : notSent());
}

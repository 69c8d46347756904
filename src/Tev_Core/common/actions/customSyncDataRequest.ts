import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { queueEvents } from '@/core/transmit';
import { LONGEST_WAIT, withinTime } from '@/core/withinTime';

const logger = new Logger('customSyncDataRequest');

interface SyncRequest {
  webServiceFunction: string;
  activation?: boolean;
}

/** Queues a sync request and sends it; a request that an earlier sync left in the queue goes first. */
async function send(request: SyncRequest): Promise<unknown> {
  await new QV.Model.Transmission().save({
    method: 'customSyncData',
    params: JSON.stringify(request),
    created: new Date().getTime(),
  });
  const queue = await QV.Collection.Transmissions.fetchCollection();
  const first = queue.findWhere({ method: 'customSyncData' });
  // The queue may have been sent meanwhile.
  return first && queue.execute(queue.indexOf(first));
}

Ruvex.action('customSyncDataRequest', async ({ webServiceFunction, activation }: SyncRequest) => {
  if (!webServiceFunction) {
    logger.error('webServiceFunction is undefined, rejecting customSyncDataRequest');
    return;
  }
  try {
    // Screens wait for this; a slow answer may still come and is then taken up.
    return await withinTime(LONGEST_WAIT, send({ webServiceFunction, activation }));
  } catch (error) {
    if (error) logger.error('Error executing customSyncDataRequest', error);
    queueEvents.trigger('failed');
  }
});

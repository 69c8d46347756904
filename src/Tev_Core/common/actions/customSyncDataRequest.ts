import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';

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
  return queue.execute(queue.indexOf(queue.findWhere({ method: 'customSyncData' })));
}

Ruvex.action('customSyncDataRequest', async ({ webServiceFunction, activation }: SyncRequest) => {
  if (!webServiceFunction) {
    logger.error('webServiceFunction is undefined, rejecting customSyncDataRequest');
    return;
  }
  try {
    return await send({ webServiceFunction, activation });
  } catch (error) {
    if (error) logger.error('Error executing customSyncDataRequest', error);
  }
});

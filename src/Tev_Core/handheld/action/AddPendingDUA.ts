/*
 * Registers the action that stores a pending DUA for the current subject; loading the module is
 * enough.
 */
import { QV } from '@/application';
import '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { CurrentSubject } from '@/core/session/CurrentSubject';

const logger = new Logger('AddPendingDUA');

Ruvex.action('AddPendingDUA', async () => {
  // Taken before anything is awaited, so the record bears the moment of the action.
  const dateTime = new Date().ISOLocalTZStamp();
  const krpt = (await CurrentSubject.getSubject())!.get('krpt');
  try {
    await new QV.Model.PendingDUA().save({ krpt, dateTime });
    logger.info('Added Pending DUA.');
  } catch (error) {
    logger.error('Failed to save pending DUA', error);
  }
});

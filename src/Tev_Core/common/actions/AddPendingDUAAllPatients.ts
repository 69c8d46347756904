import { QV } from '@/application';
import '@/core/dates';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { getCollection } from '../utilities/CollectionModelUtils';

const logger = new Logger('AddPendingDUAAllPatients');

/** Every subject who takes part owes an acknowledgement of what changed at the site. */
Ruvex.action('AddPendingDUAAllPatients', async () => {
  logger.info('Starting generating pending DUA for all patients');
  try {
    const subjects = await getCollection('Subjects');
    const dateTime = new Date().ISOLocalTZStamp();
    await Promise.all(
      subjects
        .filter((subject: any) => subject.get('phase') !== QV.StudyDesign.terminationPhase)
        .map((subject: any) => new QV.Model.PendingDUA().save({ krpt: subject.get('krpt'), dateTime })),
    );
    logger.info('Completed generating Pending DUA forms for all patient');
  } catch (error) {
    logger.error('Failed to generate Device Updated Acknowledgement Form', error);
  }
});

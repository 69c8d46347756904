/*
 * Registers the action that turns pending records into Device Updated Acknowledgement forms and
 * destroys the records that are settled. The forms are made concurrently, and a record whose form
 * fails stays stored for a later run. Removal starts after every form has been tried, and calls
 * made during a run share its promise.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { isMivora } from '@/core/session/modes';
import { getCollections } from '../utilities/CollectionModelUtils';
import { generateDUAForm } from '../utilities/SiteRolloutUtils';

const logger = new Logger('Tev.action:sendPendingDUAs');

const logFailure = (error: unknown) =>
  logger.error('Failed to generate Device Updated Acknowledgement Form', error);

/** Files one acknowledgement. Gives true when it's no longer owed. */
async function file(pending: any, subjects: any): Promise<boolean> {
  const krpt = pending.get('krpt');
  // Without a krpt no subject can be looked up, so the record is kept.
  if (!krpt) {
    logger.error('Missing krpt.');
    return false;
  }
  const subject = subjects.findWhere({ krpt });
  if (!subject) return false;
  // Compared as text, so 999 and '999' match. The true result removes the record although no form
  // is made.
  if (String(subject.get('phase')) === String(QV.StudyDesign.terminationPhase)) {
    logger.info('Subject is deactivated. Skipping DUA.');
    return true;
  }
  if (!subject.get('setupCode') && !isMivora()) return false;
  // Just an exact false keeps the record; a result of undefined counts as filed. An error goes to
  // the catch in fileAll.
  return (await generateDUAForm(subject, new Date(pending.get('dateTime')))) !== false;
}

/**
 * Resolves on failure too, so one record that can't be destroyed doesn't cut short the wait for
 * the others.
 */
const remove = (pending: any): Promise<void> =>
  new Promise((resolve) =>
    pending.destroy({
      success: () => resolve(),
      error: (error: unknown) => {
        logger.error('Failed to destroy pending DUA', error);
        resolve();
      },
    }),
  );

async function fileAll(): Promise<void> {
  logger.info('Starting generating Device Updated Acknowledgement Form');
  try {
    const { Subjects, PendingDUAs } = await getCollections(['Subjects', 'PendingDUAs']);
    // A copy, because the results are matched to the records by index and the collection's own
    // array can change meanwhile.
    const records = [...PendingDUAs.models];
    const filed = await Promise.all(
      records.map((pending) =>
        file(pending, Subjects).catch((error) => {
          logFailure(error);
          return false;
        }),
      ),
    );
    await Promise.all(records.filter((_, index) => filed[index]).map(remove));
    logger.info('Completed generating Device Updated Acknowledgement Form');
  } catch (error) {
    logFailure(error);
  }
}

let running: Promise<void> | undefined;

/** Screens ask for it whenever they are drawn; while it runs, nobody may file the same records again. */
Ruvex.action('sendPendingDUAs', () => {
  // Records added after the run has read its list wait for a later trigger. Clearing the variable
  // in finally lets that trigger start a new run.
  running ??= fileAll().finally(() => {
    running = undefined;
  });
  return running;
});

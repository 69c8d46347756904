/*
 * Registers the expressions that decide whether a sync runs now or is put off. One marks a web
 * service function as deferred while reports wait to be sent, and the other later asks whether a
 * marked function may run.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { isWaiting, Transmissions } from '@/core/storage';
import { deferredSync } from '../deferredSync';
import { syncProcedures } from '../tessivo/syncProcedures';

Ruvex.expression('doFullSync', async () => Boolean(QV.StudyDesign.enableFullSync));
Ruvex.expression('doPartialSync', async () => Boolean(QV.StudyDesign.enablePartialSync));

/**
 * True only if no transmission is waiting. A failed read gives false too, but without calling
 * onPending, so nothing is marked as deferred then.
 */
async function nothingPending(logger: Logger, onPending?: () => void): Promise<boolean> {
  try {
    if (!(await Transmissions.fetchCollection()).some(isWaiting)) return true;
    logger.warn('Sync delayed because of stored reports');
    onPending?.();
  } catch (error) {
    logger.error('Unhandled rejection occured, resolving false.', error);
  }
  return false;
}

Ruvex.expression('checkNeedToSync', async (webServiceFunction: string) => {
  if (!deferredSync.isSet(webServiceFunction)) return false;
  // Procedures that don't wait for reports, and unknown names, may run without a look at the
  // transmissions.
  if (!syncProcedures[webServiceFunction]?.waitsForReports) return true;
  return nothingPending(new Logger(`checkNeedToSync:${webServiceFunction}`));
});

Ruvex.expression('setNeedToSyncIfPending', async (webServiceFunction: string) =>
  nothingPending(new Logger(`setNeedToSyncIfPending:${webServiceFunction}`), () =>
    deferredSync.set(webServiceFunction),
  ),
);

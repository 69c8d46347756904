/*
 * Registers the expressions on which the site rollout rules depend. Some read the study design or
 * ask optional study functions, others look into stored collections or the answer of a sync.
 * Errors while reading a collection or an answer are logged and count as false.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { Tev } from '../Tev';
import { getCollection } from '../utilities/CollectionModelUtils';
import { parseXml } from '../xml';

/**
 * Returns the expression itself, so the collection is read afresh at each evaluation and not at
 * registration.
 */
const hasRecords = (collection: string, problem: string) => async () => {
  try {
    return (await getCollection(collection)).length > 0;
  } catch (error) {
    new Logger('SiteRollout').error(problem, error);
    return false;
  }
};

Ruvex.expression('doSiteRollout', async () => Boolean(QV.StudyDesign.siteRolloutConfig?.enable));
Ruvex.expression('checkPendingDUAs', hasRecords('PendingDUAs', 'Failed to check for Pending DUAs'));
Ruvex.expression('checkAmendments', hasRecords('Amendments', 'Failed to check if there are any amendments'));

Ruvex.expression('receivedUpdatedAmendments', async ({ input }: { input: string }) => {
  const logger = new Logger('SiteRolloutSyncDataReceived');
  try {
    const [sync] = parseXml(input).getElementsByTagName('CustomSync');
    // Without a CustomSync element the attribute is undefined, which differs from 1 and so gives
    // false as well.
    if (sync?.getAttribute('updateNeeded') !== '1') return false;
    logger.info('Amendment updates detected.');
    return true;
  } catch (error) {
    logger.error("The answer can't be read", error);
    return false;
  }
});

// Whether a form is due is for a study to say; none is while it says nothing.
Ruvex.expression('doDUAFormSite', async () => Tev.SiteRolloutUtils.doDUAFormSite?.() ?? false);
Ruvex.expression('doDUAFormSubject', async () => Tev.SiteRolloutUtils.doDUAFormSubject?.() ?? false);

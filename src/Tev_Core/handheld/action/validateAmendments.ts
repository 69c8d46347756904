/*
 * Registers the action that clears the stored amendments when none of them belongs to the present
 * site. The site rollout rules run it before they ask for new data.
 */
import { Logger } from '@/core/log/Logger';
import { Ruvex } from '@/core/rules';
import { storedSite } from '@/core/session/storedSite';
import { lStorage } from '@/core/storage';
import { getCollection } from '@/Tev_Core/common/utilities/CollectionModelUtils';

const logger = new Logger('validateAmendments');

/** Amendments of the site before would keep those of the new one from being sent. */
async function dropThoseOfAnotherSite(): Promise<void> {
  const amendments = await getCollection('Amendments');
  const { krdom } = storedSite();
  // Without this stop, an unreadable site would match no amendment and all would be cleared.
  if (!krdom && lStorage.getItem('site')) throw new Error('The entry of the site is damaged');
  const belongsHere = (amendment: any) =>
    amendment.get('KrDom') === krdom && Boolean(amendment.get('updateDT'));
  // One match keeps them all: with site S2 stored, three amendments of S1 are cleared, but stay if
  // a dated one of S2 is among them.
  if (amendments.length === 0 || amendments.some(belongsHere)) return;
  logger.info('Site change detected. Clearing Amendments collection...');
  await amendments.clear();
  logger.info('Amendments collection cleared');
}

Ruvex.action('validateAmendments', async () => {
  await dropThoseOfAnotherSite().catch((error) =>
    logger.error('Failed to validate Amendments collection', error),
  );
});

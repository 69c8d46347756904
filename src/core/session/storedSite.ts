import { lStorage } from '../storage/lStorage';
import { Sites } from '../storage/models/Site';

interface StoredSite {
  krdom?: string;
  siteCode?: string;
  countryCode?: string;
}

/** The site that gave out the device; empty before the set-up. */
export const storedSite = (): StoredSite => lStorage.getRecord('site');

/**
 * Brings that up to the stored record, which a sync may have replaced. Without a record that names its site the known
 * one stays: new users must belong somewhere.
 */
export async function refreshSite(): Promise<void> {
  const site = (await Sites.fetchCollection()).at(0)?.attributes;
  const krdom = site?.krdom ?? site?.site_id;
  if (krdom) lStorage.setItem('site', JSON.stringify({ ...site, krdom }));
}

import { lStorage } from '../storage/lStorage';

interface StoredSite {
  krdom?: string;
  siteCode?: string;
  countryCode?: string;
}

/** The site that gave out the device, as the set-up left it; empty before. */
export const storedSite = (): StoredSite => lStorage.getRecord('site');

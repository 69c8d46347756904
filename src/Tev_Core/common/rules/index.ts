/*
 * Merges the rule fragments of the sibling modules into the single study design fragment that is
 * exported. A new rule module takes effect through this export only once it is both imported and
 * passed to mergeObjects.
 */
import { mergeObjects } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import attributeFlagStatus from './attributeFlagStatus';
import checkHistoricalDataEncryption from './checkHistoricalDataEncryption';
import languageLoading from './languageLoading';
import lateBinding from './lateBinding';
import protocol from './protocol';
import screenOrientation from './screenOrientation';
import screenshotScrolling from './screenshotScrolling';
import sideLoading from './sideLoading';
import siteRollout from './siteRollout';

export default mergeObjects<StudyDesignFragment>(
  screenOrientation,
  protocol,
  languageLoading,
  lateBinding,
  sideLoading,
  screenshotScrolling,
  attributeFlagStatus,
  siteRollout,
  checkHistoricalDataEncryption,
);

/*
 * Offers the shared zone list under the key for iOS.
 */
import shared from './time-zone-core-config';

export default { ios: shared.core };

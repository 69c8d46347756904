/*
 * Offers the shared zone list under the key for Android.
 */
import shared from './time-zone-core-config';

export default { android: shared.core };

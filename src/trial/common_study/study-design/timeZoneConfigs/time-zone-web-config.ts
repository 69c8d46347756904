/*
 * Offers the shared zone list under the key for web.
 */
import shared from './time-zone-core-config';

export default { web: shared.core };

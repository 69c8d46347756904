/*
 * Compares an entered code with the one computed for the present time, using the role's
 * configuration or else the study's. Wrong codes count for the whole device, whichever role is
 * given.
 */
import { QV } from '@/application';
import { setting } from '../setting';
import { AttemptLimit } from './AttemptLimit';
import { unlockCode } from './digests';
import { findRole } from './roles';

const limit = new AttemptLimit('unlock', () => {
  return { attempts: setting('maxUnlockAttempts'), lockout: setting('unlockCodeLockoutTime') };
});

export function checkUnlockCode(code: string, roleId?: string): 'right' | 'wrong' | 'locked' {
  const device = 'device';
  if (limit.isLocked(device)) return 'locked';
  const config = findRole(roleId)?.get('unlockCodeConfig') ?? QV.StudyDesign.unlockCodeConfig;
  if (code === unlockCode(new Date(), config)) {
    limit.clear(device);
    return 'right';
  }
  limit.fail(device);
  // This failure may have used up the last attempt.
  return limit.isLocked(device) ? 'locked' : 'wrong';
}

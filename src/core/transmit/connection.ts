import { Ruvex } from '../rules';
import { ServiceError } from './ServiceError';
import { webService } from './WebService';

/** Whoever asks is waiting for the answer, so a slow service counts as absent. */
export const SECONDS_TO_ANSWER = 15;

/** The device has a connection, which says nothing of the service. */
export const isOnline = async (): Promise<boolean> => navigator.onLine !== false;

/** Several rules ask, one right after the other: a silent service keeps a person waiting for the first of them only. */
const SILENCE = 2000;
let silentUntil = Number.NEGATIVE_INFINITY;

/** The study's service answers. */
export async function isStudyOnline(): Promise<boolean> {
  if (!(await isOnline()) || performance.now() < silentUntil) return false;
  try {
    await webService().getTime(SECONDS_TO_ANSWER);
    return true;
  } catch (failure) {
    if (failure instanceof ServiceError && failure.is('HTTP_TIMEOUT'))
      silentUntil = performance.now() + SILENCE;
    return false;
  }
}

Ruvex.expression('isOnline', () => isOnline());
Ruvex.expression('isStudyOnline', () => isStudyOnline());

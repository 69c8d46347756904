import { Ruvex } from '../rules';
import { webService } from './WebService';

/** Whoever asks is waiting for the answer, so a slow service counts as absent. */
export const SECONDS_TO_ANSWER = 15;

/** The device has a connection, which says nothing of the service. */
export const isOnline = async (): Promise<boolean> => navigator.onLine !== false;

/** The study's service answers. */
export async function isStudyOnline(): Promise<boolean> {
  if (!(await isOnline())) return false;
  try {
    await webService().getTime(SECONDS_TO_ANSWER);
    return true;
  } catch {
    return false;
  }
}

Ruvex.expression('isOnline', () => isOnline());
Ruvex.expression('isStudyOnline', () => isStudyOnline());

import { isTrainer } from '../session/modes';
import { Logs } from '../storage/models/Log';
import { webService } from './WebService';

/** Sends the stored log and removes what has arrived. */
export async function transmitLogs(): Promise<void> {
  const logs = await Logs.fetchCollection();
  if (logs.length === 0) return;
  if (!isTrainer()) await webService().sendLogs(logs.toJSON());
  await Promise.all([...logs.models].map((entry) => entry.destroy()));
}

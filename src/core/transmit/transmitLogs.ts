import { COOL } from '../registry';
import { isTrainer } from '../session/modes';
import { Logs } from '../storage/models/Log';
import type { WebService } from './WebService';

/** Sends the stored log and removes what has arrived. */
export async function transmitLogs(): Promise<void> {
  const logs = await Logs.fetchCollection();
  if (logs.length === 0) return;
  if (!isTrainer()) await (COOL.new('WebService') as WebService).sendLogs(logs.toJSON());
  await Promise.all([...logs.models].map((entry) => entry.destroy()));
}

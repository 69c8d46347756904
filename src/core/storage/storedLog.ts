import { type LogEntry, logSinks } from '../log/Logger';
import { Log } from './models/Log';
import { collectionOf } from './stores';

/** How many entries are kept; the oldest make room. */
const KEPT_ENTRIES = 2000;

let waiting: LogEntry[] = [];

/** The log must never bring the app down, nor log its own failures. */
async function write(): Promise<void> {
  const entries = waiting;
  waiting = [];
  const log = collectionOf(Log);
  const results = await log.save(entries.map((entry) => new Log(entry).toStored()));
  const outdated = results.flatMap((result) => ('id' in result ? [result.id - KEPT_ENTRIES] : []));
  await Promise.all(outdated.filter((id) => id > 0).map((id) => log.remove(id)));
}

function keep(entry: LogEntry): void {
  if (entry.level === 'TRACE' || entry.level === 'DEBUG') return;
  if (waiting.length === 0) setTimeout(() => write().catch((error) => console.warn('Log not stored', error)));
  waiting.push(entry);
}

/** From now on log entries are stored as well. */
export function startStoredLog(): void {
  if (!logSinks.includes(keep)) logSinks.push(keep);
}

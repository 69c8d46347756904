/*
 * Moves scripts that lie in localStorage under a prefixed key each into the one entry that
 * `DittoscopeScriptsManager` names. The joint entry is written before the old keys are removed, so
 * a write that throws leaves the old ones in place.
 */
import { Logger } from '@/core/log/Logger';
import type { Script } from '../types';
import { DittoscopeScriptsManager } from './DittoscopeScriptsManager';
import { readEntries, writeEntries } from './namedEntries';

const logger = new Logger('DittoscopeV24Upgrader');
const OLD_PREFIX = '__script__';

/** Before version 24 each script had a key-value entry of its own. */
export class DittoscopeV24Upgrader {
  upgrade(): void {
    const moved: string[] = [];
    const scripts = readEntries<Script>(DittoscopeScriptsManager.storageKey);
    for (const key of Object.keys(localStorage).filter((key) => key.startsWith(OLD_PREFIX))) {
      try {
        // The key `__script__old` gives the name `old`, and replaces a script already stored under
        // it.
        scripts[key.slice(OLD_PREFIX.length)] = JSON.parse(localStorage.getItem(key)!);
        moved.push(key);
      } catch (error) {
        logger.error(`"${key}" can't be read and stays as it is`, error);
      }
    }
    if (moved.length === 0) return;
    writeEntries(DittoscopeScriptsManager.storageKey, scripts);
    for (const key of moved) localStorage.removeItem(key);
  }
}

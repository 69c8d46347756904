/** Records by the free names that testers gave them, in one key-value entry. What can't be read counts as none. */
export function readEntries<T>(storageKey: string): Record<string, T> {
  // Without a prototype, so that no name finds anything but what was stored under it.
  const entries: Record<string, T> = Object.create(null);
  try {
    const stored = JSON.parse(localStorage.getItem(storageKey) ?? '{}');
    if (isRecord(stored)) Object.assign(entries, stored);
  } catch {
    // The next change writes the entry anew.
  }
  return entries;
}

export function writeEntries(storageKey: string, entries: Record<string, unknown>): void {
  localStorage.setItem(storageKey, JSON.stringify(entries, null, 2));
}

export const isRecord = (value: unknown): value is Record<string, any> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

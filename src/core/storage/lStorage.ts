const PREFIX = 'Pellomar_';

/** The app's own entries of key-value storage, without their common prefix. */
export const lStorage = {
  getItem: (name: string): string | null => localStorage.getItem(PREFIX + name),
  setItem: (name: string, value: string): void => localStorage.setItem(PREFIX + name, value),
  removeItem: (name: string): void => localStorage.removeItem(PREFIX + name),

  /** An entry that holds a record; one that is absent or damaged is an empty record. */
  getRecord(name: string): Record<string, any> {
    try {
      const value = JSON.parse(this.getItem(name) ?? '{}');
      return typeof value === 'object' && value !== null ? value : {};
    } catch {
      return {};
    }
  },
};

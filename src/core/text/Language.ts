import Backbone from 'backbone';
import { QV } from '@/application';
import type { BundleRecord } from './types';

/** The fields that make up most of a bundle. */
const TABLES = ['resources', 'dates', 'dateConfigs'] as const;
type Table = (typeof TABLES)[number];

/** What names a bundle. Its tables are left unread. */
function withoutTables(record: Record<string, any>): Record<string, unknown> {
  const fields: Record<string, unknown> = {};
  for (const name of Object.keys(record)) {
    if (!TABLES.includes(name as Table)) fields[name] = record[name];
  }
  return fields;
}

/** The texts, date labels and date formats of one namespace in one language pair. */
export class Language extends Backbone.Model {
  static schema = {};

  /**
   * Takes over a registered record: its keys join those known, its other fields win. A table is read from the record
   * only when somebody asks for it, since an app with many languages needs few of them.
   */
  register(record: BundleRecord): void {
    this.set(withoutTables(record));
    this.join(record);
  }

  static of(record: BundleRecord): Language {
    const language = new Language({ resources: {}, ...withoutTables(record), id: bundleId(record) });
    language.join(record);
    return language;
  }

  private join(record: BundleRecord): void {
    for (const table of TABLES.filter((name) => name in record)) {
      const known = table === 'resources' ? this.reader(table) : () => ({});
      this.defer(table, () => {
        const [before, added] = [known(), record[table]];
        return before && added && { ...before, ...added };
      });
    }
  }

  /** Reads a table as it is now, also after another has taken its place. */
  private reader(table: Table): () => object | undefined {
    const { get, value } = Object.getOwnPropertyDescriptor(this.attributes, table) ?? { value: {} };
    return () => (get ? get() : value);
  }

  /** The table gets its value with the first look at it, or later while it can't be read yet. */
  private defer(table: Table, read: () => object | undefined): void {
    const define = (property: PropertyDescriptor) =>
      Object.defineProperty(this.attributes, table, { configurable: true, ...property });
    define({
      get: () => {
        const value = read();
        if (value) define({ value, enumerable: true, writable: true });
        return value;
      },
    });
  }

  /** A copy whose tables can be changed without touching this one. */
  override clone(): this {
    const copy = new Language(withoutTables(this.attributes));
    for (const table of TABLES.filter((name) => name in this.attributes)) {
      const read = this.reader(table);
      copy.defer(table, () => structuredClone(read()));
    }
    return copy as this;
  }
}

QV.Model.Language = Language;

export function bundleId({ language, locale, namespace }: BundleRecord): string {
  return [language, locale, namespace].join(' ');
}

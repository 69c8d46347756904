import Backbone from 'backbone';
import { QV } from '@/application';
import type { BundleRecord } from './types';

/** The fields that make up most of a bundle. */
const TABLES = ['resources', 'dates', 'dateConfigs'] as const;

/** Stands for a table until somebody asks for it, or for longer while its texts aren't there. */
type Unread = () => object | undefined;

const read = (table: object | Unread): object | undefined => (typeof table === 'function' ? table() : table);

/** The texts, date labels and date formats of one namespace in one language pair. */
export class Language extends Backbone.Model {
  static schema = {};

  /**
   * Takes over a registered record: its keys join the texts known, its other fields win. A table is read from the
   * record only when somebody asks for it, since an app with many languages needs few of them.
   */
  register(record: BundleRecord): void {
    const { resources = {} } = this.attributes;
    const tables = TABLES.filter((name) => name in record).map((name): [string, Unread] => [
      name,
      () => {
        const [known, added] = [name === 'resources' ? read(resources) : {}, record[name]];
        return known && added && { ...known, ...added };
      },
    ]);
    this.set({ ...record, id: bundleId(record), ...Object.fromEntries(tables) });
  }

  override get(name: string): any {
    const value = super.get(name);
    if (typeof value !== 'function') return value;
    const table = value();
    if (table) this.attributes[name] = table;
    return table;
  }

  /** A copy whose tables can be changed without touching this one. */
  override clone(): this {
    const copy = new Language(this.attributes);
    for (const name of TABLES.filter((table) => table in this.attributes)) {
      const table = this.attributes[name];
      copy.attributes[name] = () => structuredClone(read(table));
    }
    return copy as this;
  }
}

QV.Model.Language = Language;

export function bundleId({ language, locale, namespace }: BundleRecord): string {
  return [language, locale, namespace].join(' ');
}

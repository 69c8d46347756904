import Backbone from 'backbone';
import { QV } from '@/application';
import type { BundleRecord } from './types';

/** The texts, date labels and date formats of one namespace in one language pair. */
export class Language extends Backbone.Model {
  static schema = {};

  /** A copy whose tables can be changed without touching this one. */
  override clone(): this {
    return new Language(structuredClone(this.attributes)) as this;
  }
}

QV.Model.Language = Language;

export function bundleId({ language, locale, namespace }: BundleRecord): string {
  return [language, locale, namespace].join(' ');
}

import Backbone from 'backbone';
import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { withinTime } from '../withinTime';
import { defaultPair } from './defaultPair';
import type { getStrings } from './getStrings';
import { bundleId, Language } from './Language';
import type { BundleRecord, DateFormats, DateLabels, LanguagePair } from './types';

const logger = new Logger('Languages');
/** seconds */
const LONGEST_FETCH = 10;

type Wanted = Record<string, unknown>;

/** An empty record asks only that the attribute be there. */
function hasAttribute(bundle: Language, name: string, wanted: unknown): boolean {
  const value = bundle.get(name);
  const anyValue = typeof wanted === 'object' && wanted !== null && Object.keys(wanted).length === 0;
  return anyValue ? value !== undefined : value === wanted;
}

/** The string registry: one bundle per namespace and language pair, however many registrations it came from. */
export class Languages extends Backbone.Collection<Language> {
  static {
    this.prototype.model = Language;
  }

  /** The same look-up under the name that templates use. */
  declare display: typeof getStrings;

  /** Fetches the texts that the app has started without; absent when there are none. */
  fetchTexts?: () => Promise<void>;
  /** Somebody has waited in vain for the fetch that is under way. */
  private isOverdue = false;

  /**
   * Resolves when a pair's texts can be read. Where they don't come, the default pair's stand in for them, and nobody
   * else waits: they show from the moment at which they are there.
   */
  async prepare({ language, locale }: LanguagePair): Promise<void> {
    const first = defaultPair();
    if (!this.fetchTexts || (language === first.language && locale === first.locale)) return;
    if (this.isOverdue) return;
    let isUnderWay = true;
    const fetched = this.fetchTexts().finally(() => {
      isUnderWay = false;
      this.isOverdue = false;
    });
    try {
      await withinTime(LONGEST_FETCH, fetched);
      this.fetchTexts = undefined;
    } catch (error) {
      this.isOverdue = isUnderWay;
      logger.error(`The texts for ${language}-${locale} are not there`, error);
    }
  }

  addLanguageResources(record: BundleRecord): void {
    const bundle = this.get(bundleId(record)) ?? new Language({ resources: {} });
    bundle.register(record);
    this.add(bundle);
  }

  bundle(namespace: string, { language, locale }: LanguagePair): Language | undefined {
    return this.get(bundleId({ language, locale, namespace }));
  }

  match(wanted: Wanted): Language[] {
    const entries = Object.entries(wanted);
    return this.models.filter((bundle) =>
      entries.every(([name, value]) => hasAttribute(bundle, name, value)),
    );
  }

  override findWhere(wanted: any): Language {
    return this.match(wanted)[0];
  }

  /**
   * The current pair's date labels or date formats. Bundles made at start-up bring a few formats only, so the
   * default pair's stand in for the rest; a format for date and time together is never borrowed.
   */
  dates(kind: { dates: object }): DateLabels;
  dates(kind: { dateConfigs: object }): DateFormats;
  dates(kind: object): DateLabels | DateFormats {
    const [field, namespace] = 'dates' in kind ? ['dates', 'CORE'] : ['dateConfigs', 'STUDY'];
    const { dateTimeFormat: _own, ...fallback } = this.bundle(namespace, defaultPair())?.get(field) ?? {};
    return { ...fallback, ...this.bundle(namespace, QV.Preferred)?.get(field) };
  }

  getLanguageDirection(): 'ltr' | 'rtl' {
    return this.bundle('CORE', QV.Preferred)?.get('direction') === 'rtl' ? 'rtl' : 'ltr';
  }
}

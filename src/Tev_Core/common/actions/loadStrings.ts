import DOMPurify from 'dompurify';
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { NotifyView } from '@/core/messages';
import { Ruvex } from '@/core/rules';
import { escapeHtml } from '@/core/text';
import type { BundleRecord } from '@/core/text/types';
import { type BundleFile, findBundleFiles } from '../sideLoading';

const logger = new Logger('Tev_LoadStrings:');

/** Anybody can put a file into the device's folder: its texts keep their formatting and lose their scripts. */
function clean<T>(value: T): T {
  if (typeof value === 'string') return (value.includes('<') ? DOMPurify.sanitize(value) : value) as T;
  if (Array.isArray(value)) return value.map(clean) as T;
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, clean(inner)])) as T;
}

/** Replaces the texts of a known bundle, or adds a new one. */
function register(record: BundleRecord): void {
  const { namespace, locale, language, resources, dates, localized } = record;
  const texts = clean({ resources, dates, localized });
  const [known] = QV.strings.match({ namespace, locale, language });
  if (known) known.set({ resources: texts.resources ?? {}, dates: texts.dates });
  else QV.strings.addLanguageResources({ ...record, ...texts });
}

async function load({ name, read }: BundleFile): Promise<void> {
  try {
    register(await read());
  } catch (error) {
    const problem = `${name} is improperly formatted JSON and will not be added`;
    logger.error(problem, error);
    await new NotifyView().show({ header: '', body: escapeHtml(problem), ok: 'OK', type: 'error' });
  }
}

async function loadAll(): Promise<void> {
  const files = await findBundleFiles().catch(() => {
    logger.info(
      'Unable to add Screen Shot Strings. nls folder may be missing. Continuing screenshot mode with the default strings.',
    );
    return [];
  });
  for (const file of files) await load(file);
}

/** Signing in goes on meanwhile. */
Ruvex.action('loadStrings', () => {
  void loadAll();
});

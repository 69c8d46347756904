import { QV } from '@/application';
import { defaultPair } from './defaultPair';
import { fillDynamicTexts } from './dynamicText';
import { bundleId } from './Language';
import { strings } from './strings';
import type { LanguagePair, TextKey } from './types';

export type TextRequest = string | readonly TextKey[] | Record<string, TextKey>;

export interface TextOptions extends Partial<LanguagePair> {
  namespace?: string;
  /** What the text names in this one place, as markup, by the id under which it does. */
  values?: Record<string, string>;
}

type Texts<T> = T extends string ? string : T extends readonly unknown[] ? string[] : Record<keyof T, string>;

/** Icons share their keys with texts, so they are looked up among icons only. */
const searched = (namespace?: string): string[] =>
  namespace === 'ICONS' ? ['ICONS'] : [...new Set([namespace ?? 'STUDY', 'STUDY', 'CORE'])];

/** The bundle without namespace and language, for texts that belong to none. */
const loose = bundleId({});

async function findText(key: string, options: TextOptions): Promise<string> {
  const fallback = defaultPair();
  const wanted = { ...fallback, ...QV.Preferred, ...definedOnly(options) };
  if (strings.fetchTexts) await strings.prepare(wanted);
  const pairs = [wanted, fallback];
  for (const pair of pairs) {
    for (const namespace of searched(options.namespace)) {
      const resources = strings.bundle(namespace, pair)?.get('resources');
      if (resources && Object.hasOwn(resources, key)) return resources[key];
    }
  }
  const texts = strings.get(loose)?.get('resources');
  return texts && Object.hasOwn(texts, key) ? texts[key] : `{{ ${key} }}`;
}

function definedOnly({ language, locale }: TextOptions): Partial<LanguagePair> {
  return { ...(language && { language }), ...(locale && { locale }) };
}

/** One text, with the values of its dynamic texts. */
export async function getText(text: TextKey, options: TextOptions = {}): Promise<string> {
  const { key, namespace = options.namespace } = typeof text === 'string' ? { key: text } : text;
  return fillDynamicTexts(await findText(key, { ...options, namespace }), options.values);
}

/**
 * Texts of the current language pair, or of the pair and namespace that the options name. The answer has the
 * shape of what was asked: a text, a list, or a record under the same names.
 */
export async function getStrings<T extends TextRequest>(
  keys: T,
  callback?: ((texts: Texts<T>) => void) | null,
  options: TextOptions = {},
): Promise<Texts<T>> {
  const texts = await resolve(keys, options);
  callback?.(texts as Texts<T>);
  return texts as Texts<T>;
}

async function resolve(keys: TextRequest, options: TextOptions): Promise<unknown> {
  if (typeof keys === 'string') return getText(keys, options);
  if (Array.isArray(keys)) return Promise.all(keys.map((key: TextKey) => getText(key, options)));
  const entries = Object.entries(keys as Record<string, TextKey>);
  return Object.fromEntries(
    await Promise.all(entries.map(async ([name, key]) => [name, await getText(key, options)])),
  );
}

strings.display = getStrings;
QV.getStrings = getStrings;

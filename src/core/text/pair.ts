import type { LanguagePair } from './types';

/** "de-AT" as its two codes. */
export function toPair(id: string): LanguagePair {
  const [language = '', locale = ''] = id.split('-');
  return { language, locale };
}

/** A pair as one text, such as "de-AT". */
export const pairId = ({ language, locale }: LanguagePair): string => `${language}-${locale}`;

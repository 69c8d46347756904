import { setting } from '../setting';
import type { LanguagePair } from './types';

/** The language pair that the study falls back on. */
export const defaultPair = (): LanguagePair => ({
  language: setting('defaultLanguage'),
  locale: setting('defaultLocale'),
});

import { QV } from '@/application';
import type { LanguagePair } from './types';

/** The language pair that the study falls back on. */
export function defaultPair(): LanguagePair {
  const { defaultLanguage, defaultLocale } = { ...QV.CoreSettings, ...QV.StudyDesign };
  return { language: defaultLanguage, locale: defaultLocale };
}

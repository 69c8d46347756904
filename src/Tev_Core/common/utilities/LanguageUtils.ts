import { QV } from '@/application';
import { Tev } from '../Tev';

/** Whether a questionnaire has texts in a language pair, given as "de-DE" or "de_DE". */
export function isLanguageAvailable(pair: string, questionnaireId: string): boolean {
  const [language, locale] = pair.split(pair.includes('-') ? '-' : '_');
  return QV.strings.match({ namespace: questionnaireId, language, locale }).length > 0;
}

Object.assign(Tev.LanguageUtils, { isLanguageAvailable });

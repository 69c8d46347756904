import { QV } from '@/application';
import { getFontFamily, type Language, type LanguagePair, pairId, strings } from '../text';

/** An entry of a language list. */
export interface LanguageItem {
  id: string;
  localized: string;
  fontFamily: string;
  dir: string;
  cssClass: string;
  selected: boolean;
}

/** A language by its own name. */
export function languageItem(bundle: Language): LanguageItem {
  const id = pairId(bundle.attributes as LanguagePair);
  const dir = bundle.get('direction') ?? 'ltr';
  const side = dir === 'rtl' ? 'right' : 'left';
  return {
    id,
    localized: bundle.get('localized') ?? id,
    fontFamily: getFontFamily(id),
    dir,
    cssClass: `${side}-direction text-${side}-absolute`,
    selected: id === pairId(QV.Preferred),
  };
}

/** The languages in which the core has its texts: the study's active ones where it says so, or everything there is. */
export function offeredLanguages({ alsoInactive = false } = {}): LanguageItem[] {
  const rows = alsoInactive ? [] : QV.StudyDesign.languageConfig?.languages?.filter(({ active }) => active);
  return strings
    .match({ namespace: 'CORE', localized: {} })
    .map(languageItem)
    .filter(({ id }) => !rows?.length || rows.some((row) => row.id === id))
    .sort((a, b) => (a.localized < b.localized ? -1 : 1));
}

/** The entries of a plain drop-down list. */
export const languageOptions = (items: readonly LanguageItem[]): string =>
  items
    .map(
      ({ id, localized, dir, selected }) =>
        `<option value="${id}" lang="${id}" dir="${dir}" ${selected ? 'selected' : ''}>${localized}</option>`,
    )
    .join('');

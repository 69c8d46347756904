import { QV } from '@/application';
import { getFontFamily, type LanguagePair, pairId, strings } from '../text';

/** An entry of a language list. */
export interface LanguageItem {
  id: string;
  localized: string;
  fontFamily: string;
  dir: string;
  cssClass: string;
  selected: boolean;
}

/**
 * The languages in which the core has its texts, by their own names: the study's active ones where it says so, or
 * everything there is.
 */
export function offeredLanguages({ alsoInactive = false } = {}): LanguageItem[] {
  const rows = alsoInactive ? [] : QV.StudyDesign.languageConfig?.languages?.filter(({ active }) => active);
  const current = pairId(QV.Preferred);
  return strings
    .match({ namespace: 'CORE', localized: {} })
    .map((bundle) => {
      const id = pairId(bundle.attributes as LanguagePair);
      const dir = bundle.get('direction') ?? 'ltr';
      return {
        id,
        localized: bundle.get('localized') ?? id,
        fontFamily: getFontFamily(id),
        dir,
        cssClass: dir === 'rtl' ? 'right-direction' : 'left-direction',
        selected: id === current,
      };
    })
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

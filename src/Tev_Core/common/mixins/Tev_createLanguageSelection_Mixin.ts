import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { Mixin } from '@/core/registry';
import { getFontFamily, type LanguageConfig, strings } from '@/core/text';
import { type Facing, filterLanguages } from './languageFilter';

const logger = new Logger('Tev_CreateLangaugeSelectionData_Mixin');

/** An entry of a view's language list. */
export interface LanguageChoice {
  id: string;
  localized: string;
  fontFamily: string;
  dir: 'ltr' | 'rtl';
  cssClass: string;
  selected: boolean;
}

type Bundle = (typeof strings.models)[number];

const pairOf = (bundle: Bundle): string => `${bundle.get('language')}-${bundle.get('locale')}`;
const byCode = (a: string, b: string): number => Number(a > b) - Number(a < b);

const inOrder = (a: Bundle, b: Bundle): number =>
  byCode(a.get('language')!, b.get('language')!) || byCode(a.get('locale')!, b.get('locale')!);

function toChoice(bundle: Bundle): LanguageChoice {
  const id = pairOf(bundle);
  const { language, locale } = QV.Preferred;
  const side = bundle.get('direction') === 'rtl' ? 'right' : 'left';
  return {
    id,
    localized: bundle.get('localized')!,
    fontFamily: getFontFamily(id),
    dir: bundle.get('direction')!,
    cssClass: `${side}-direction text-${side}-absolute`,
    selected: id === `${language}-${locale}`,
  };
}

/** Gives a view's language list what the study's language configuration offers. */
export const Tev_createLanguageSelection_Mixin: Mixin = (Base) =>
  class extends Base {
    async createLanguageSelectionData(
      useAllActiveLangs = false,
      subFacingDefault = false,
    ): Promise<LanguageChoice[]> {
      const config: LanguageConfig | undefined = QV.StudyDesign.languageConfig;
      if (!config) return super.createLanguageSelectionData();
      logger.traceEnter('createLanguageSelectionData');
      const isForSubjects = subFacingDefault || config.subjectFacingRoles.includes(this.user?.get('role'));
      const facing: Facing = isForSubjects ? 'subjectFacing' : 'siteFacing';
      const country = localStorage.getItem('Tev_SiteLocale');
      const bundles = strings.match({ namespace: 'CORE', localized: {} });
      const offered = await filterLanguages(bundles, pairOf, config, {
        facing,
        country,
        useAllActiveLangs,
        widened: {
          toAllCountries: () =>
            logger.info(
              `Found no active ${facing} languages for the given locale ${country}, filtering to all active ${facing} languages`,
            ),
          toAllActive: () =>
            logger.info(
              `Found no active ${facing} languages, or 'useAllActiveLangs' is true, will use any configured active languages.`,
              { country, config, useAllActiveLangs },
            ),
          toAll: () => logger.warn('No languages are configured as active, no filtering will occur.'),
        },
      });
      logger.traceExit('createLanguageSelectionData');
      return offered.sort(inOrder).map(toChoice);
    }
  };

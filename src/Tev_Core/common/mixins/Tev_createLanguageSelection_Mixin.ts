/*
 * Builds a view's language list from the core languages that have a localized name, narrowed by
 * the study's configuration. The user's role gives the facing and local storage the country; the
 * shared filter does the rest and reports through the callbacks each time it has to widen. Without
 * a configuration the inherited list is used.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { Mixin } from '@/core/registry';
import { type LanguageConfig, strings } from '@/core/text';
import { type LanguageItem, languageItem } from '@/core/views/languages';
import { type Facing, filterLanguages } from './languageFilter';

const logger = new Logger('Tev_CreateLangaugeSelectionData_Mixin');

/** Gives a view's language list what the study's language configuration offers. */
export const Tev_createLanguageSelection_Mixin: Mixin = (Base) =>
  class extends Base {
    async createLanguageSelectionData(
      useAllActiveLangs = false,
      subFacingDefault = false,
    ): Promise<LanguageItem[]> {
      const config: LanguageConfig | undefined = QV.StudyDesign.languageConfig;
      if (!config) return super.createLanguageSelectionData();
      logger.traceEnter('createLanguageSelectionData');
      // The flag wins over the role. A missing user or a role that isn't listed as subject facing
      // ends up site facing.
      const isForSubjects = subFacingDefault || config.subjectFacingRoles.includes(this.user?.get('role'));
      const facing: Facing = isForSubjects ? 'subjectFacing' : 'siteFacing';
      const country = localStorage.getItem('Tev_SiteLocale');
      const languages = strings.match({ namespace: 'CORE', localized: {} }).map(languageItem);
      // For country BE and subjects, a row with displayLocales of BE or ALL is kept. If none has
      // either, all active subject-facing rows are taken, and failing those, all active rows.
      const offered = await filterLanguages(languages, ({ id }) => id, config, {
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
      // Sorts by plain comparison of ids, so en-US comes before fr-FR. The filter returns a new
      // array, so sorting in place leaves the source list alone.
      return offered.sort((a, b) => (a.id < b.id ? -1 : 1));
    }
  };

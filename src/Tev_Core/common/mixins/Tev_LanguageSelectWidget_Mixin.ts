/*
 * Narrows the language list of a questionnaire widget to what suits the new user's role and the
 * site's country. The role is turned into a facing, which goes with the country to the shared
 * filter; that filter widens step by step when nothing is left, and each step is logged here. A
 * refresh clears the answer and builds the list again.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import type { Mixin } from '@/core/registry';
import { CurrentContext } from '@/core/session';
import { type LanguageConfig, pairId } from '@/core/text';
import type { LanguageItem } from '@/core/widgets/LanguageSelectWidget';
import { getCollection } from '../utilities/CollectionModelUtils';
import { type Facing, filterLanguages } from './languageFilter';

const logger = new Logger('Tev_LanguageSelectWidget_Mixin');

/**
 * A missing role counts as site facing, and so does a role found in both lists, since the site
 * list is asked first. A role in neither gives undefined.
 */
function facingOf(role: string | undefined, config: LanguageConfig): Facing | undefined {
  if (!role || config.siteFacingRoles.includes(role)) return 'siteFacing';
  return config.subjectFacingRoles.includes(role) ? 'subjectFacing' : undefined;
}

/** Offers a new user the languages that the study has for that user's role at this site. */
export const Tev_LanguageSelectWidget_Mixin: Mixin = (Base) =>
  class extends Base {
    async filterLanguagesByLocale(
      languages: LanguageItem[],
      useAllActiveLangs = false,
    ): Promise<LanguageItem[]> {
      const config: LanguageConfig | undefined = QV.StudyDesign.languageConfig;
      if (!config?.languages) return super.filterLanguagesByLocale(languages);
      const site = (await getCollection('Sites')).first();
      // The stored locale serves when there is no site or its country code is empty.
      const country = site?.get('countryCode') || localStorage.getItem('Tev_SiteLocale');
      // The role chosen for the new user goes before that of the user who is signed in.
      const role = this.questionnaire.data.newUserRole || CurrentContext().role;
      const facing = facingOf(role, config);
      // No row matches an undefined facing, so the filter goes straight to all active languages
      // without trying all countries first.
      if (!facing) {
        logger.error('Unable to determine role context, will display all active languages', {
          role,
          site,
          config,
        });
      }
      const selection = {
        facing,
        country,
        useAllActiveLangs,
        widened: {
          toAllCountries: () =>
            logger.info(
              `Unable to find any languages configured for the current site locale "${country}", filtering to all active ${facing} languages.`,
              { country, facing, config },
            ),
          toAllActive: () =>
            logger.info(
              `Unable to find any active ${facing} languages, or useActive is true, filtering to all active languages.`,
              { facing, useAllActiveLangs, config },
            ),
          toAll: () =>
            logger.warn('No languages found that meet criteria, so no language filtering will occur'),
        },
      };
      // Passing the widget lets a study's custom filter receive it as a second argument.
      return filterLanguages(languages, pairId, config, selection, this);
    }

    /** Starts the choice afresh, for the role that has just been chosen. */
    async refreshLanguages(): Promise<void> {
      // The old answer goes before the items are set, so that a language no longer offered can't
      // remain chosen.
      if (this.removeAllAnswers()) this.answer = undefined;
      await this.setItems();
      const selector = `#${this.model.get('id')}`;
      this.renderOptions(selector);
      // Setting a value through jQuery fires no change event, so it is triggered by hand for the
      // listeners.
      this.$(selector).val('').trigger('change');
    }
  };

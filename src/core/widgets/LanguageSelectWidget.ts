import { QV } from '@/application';
import { storedSite } from '../session/storedSite';
import { pairId, strings } from '../text';
import { type SelectOption, SelectWidget } from './SelectWidget';
import { registerWidget } from './WidgetBase';

export interface LanguageItem {
  language: string;
  locale: string;
  /** The language's name in that language. */
  localized: string;
}

/** A language of the app. Which of them are offered, a study decides by extending the filter. */
export class LanguageSelectWidget extends SelectWidget {
  override async render(): Promise<this> {
    await this.setItems();
    await super.render();
    this.renderOptions(`#${this.model.id}`);
    this.showAnswer();
    return this;
  }

  /** The options are drawn apart from the rest, since they change with the answer to another question. */
  protected options(): SelectOption[] {
    return [];
  }

  async setItems(): Promise<void> {
    const bundles = strings.match({ namespace: 'CORE', localized: {} });
    const languages = bundles.map(({ attributes }) => {
      const { language, locale, localized } = attributes;
      return { language, locale, localized } as LanguageItem;
    });
    this.model.set('items', await this.filterLanguagesByLocale(languages));
  }

  /** Without a language configuration, a study may list the languages of each site country. */
  async filterLanguagesByLocale(languages: LanguageItem[]): Promise<LanguageItem[]> {
    const byCountry = QV.StudyDesign.sitelanguagelist;
    if (!byCountry) return languages;
    const { countryCode = '' } = storedSite();
    const offered: string[] = byCountry[countryCode] ?? byCountry.default ?? [];
    return languages.filter((language) => offered.includes(pairId(language)));
  }

  renderOptions(selector: string): void {
    const items: LanguageItem[] = this.model.get('items') ?? [];
    const options = items.map((item) => {
      const pair = pairId(item);
      return `<option id="${pair}" value="${pair}">${item.localized}</option>`;
    });
    this.$(selector).html(`<option value=""></option>${options.join('')}`);
  }
}

registerWidget('LanguageSelectWidget', LanguageSelectWidget);

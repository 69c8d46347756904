/*
 * Offers the core's languages in a drop-down list and restarts the app in the chosen one. The
 * markup holds an empty list, which render fills once the page is built. Submitting stores the
 * language with the patient and in the context, and both must be done before the restart.
 */
import { COOL } from '../registry';
import { CurrentContext } from '../session';
import { Users } from '../storage/models/User';
import { getText, templates } from '../text';
import { FormPageView } from './FormPageView';
import { type LanguageItem, languageOptions, offeredLanguages } from './languages';
import type { Texts } from './PageView';
import { iconOf, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';

/** The language in which the made-up patient of a practice device reads the diaries. */
export class TrainerLanguageSelectionView extends FormPageView {
  /**
   * With declare no field is created; a real one could hide the prototype's value behind
   * undefined.
   */
  declare languageSelectionTemplate: string;
  declare $language: JQuery;

  static {
    Object.assign(this.prototype, {
      id: 'trainer-language-view',
      languageSelectionTemplate: 'DEFAULT:LanguageSelection',
      templateStrings: { title: 'TRAINER', label: 'SELECT_LANGUAGE', submit: 'NEXT' },
    });
  }

  override async markup({ title, label, submit }: Texts): Promise<string> {
    return pageMarkup({
      title,
      content: this.form(`<div class="form-group">
          <label for="language">${label}</label><select id="language" class="form-control"></select>
        </div>`),
      footer: `<button type="button" id="submit" class="btn btn-primary">${submit}${await iconOf('NEXT')}</button>`,
    });
  }

  override buildSelectors(): void {
    this.$language = this.$('#language');
  }

  override async render(): Promise<this> {
    await this.buildHTML({}, true);
    // buildHTML must have run by now, since $language refers to an element of the finished page.
    this.$language.html(languageOptions(await this.createLanguageSelectionData()));
    this.delegateEvents();
    return this;
  }

  async createLanguageSelectionData(): Promise<LanguageItem[]> {
    return offeredLanguages();
  }

  getTemplate(name: string) {
    return templates.getTemplateFromKey(name);
  }

  protected override async submit(): Promise<void> {
    const language = this.value('language');
    // Without a choice the method ends here, before anything is stored.
    if (!language) return this.showFormError(await getText('SELECT_LANGUAGE'));
    // Takes the first user with this role. If there is none, the save is skipped and the context's
    // language is still set.
    const patient = (await Users.fetchCollection()).find((user) => user.get('role') === 'subject');
    await patient?.save({ language });
    await CurrentContext().setContextLanguage(language);
    COOL.getClass('Utilities').restartApplication();
  }
}

registerView(TrainerLanguageSelectionView);

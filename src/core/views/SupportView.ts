/*
 * Offers the study's support contacts in a list and shows the telephone numbers of the chosen one
 * below it. `markup` preselects the entry that the study maps to the current locale, and
 * `showNumbers` fills in the numbers, both after drawing and on each change. The two work from the
 * same filtered `options`, matched by their `text` key.
 */
import { QV } from '@/application';
import type { SupportOption } from '../session/types';
import { getStrings } from '../text';
import { PageView, type Texts } from './PageView';
import { backButton, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router, type ScreenName } from './router';

/** Keeps the digits of each telephone number together and in order, whatever the language around them. */
const holdNumbers = (text: string): string => text.replace(/\+?\d[\d\s-]{5,}\d/g, '<bdi>$&</bdi>');

/** Whom to call for help, by country. The country of the current language is chosen at first. */
export class SupportView extends PageView {
  private readonly cameFrom: ScreenName;

  static {
    Object.assign(this.prototype, {
      id: 'support-view',
      templateStrings: {
        title: 'SUPPORT',
        message: 'SUPPORT_MESSAGE',
        choose: 'SUPPORT_DROPDOWN',
        back: 'BACK',
      },
      events: { 'change #support-country': 'showNumbers', 'click #back': 'back' },
    });
  }

  /**
   * The caller names the screen to go back to; without one it is the login screen.
   */
  constructor({ back = 'login' }: { back?: ScreenName } = {}) {
    super();
    this.cameFrom = back;
  }

  private options(): SupportOption[] {
    // A study without support options gives an empty list, and entries not meant for display are
    // left out.
    return (QV.StudyDesign.supportOptions ?? []).filter(({ display }) => display);
  }

  override async markup({ title, message, choose, back }: Texts): Promise<string> {
    const options = this.options();
    // Looked up as a list in the order of the options, so that `names[index]` belongs to the same
    // entry.
    const names = await getStrings(options.map(({ text }) => text));
    // Without a map or an entry for the locale this is undefined; no option is then marked and the
    // empty first one stands.
    const own = QV.StudyDesign.supportOptionsCountryMap?.[QV.Preferred.locale];
    const entries = options.map(
      ({ text }, index) =>
        `<option value="${text}" ${text === own ? 'selected' : ''}>${names[index]}</option>`,
    );
    return pageMarkup({
      title,
      content: `<p>${holdNumbers(message)}</p>
        <div class="form-group">
          <label for="support-country">${choose}</label>
          <select id="support-country" class="form-control"><option value=""></option>${entries.join('')}</select>
        </div>
        <div id="support-numbers" class="support-numbers" aria-live="polite"></div>`,
      footer: await backButton(back),
    });
  }

  /**
   * The numbers depend on what the list has selected, so they can be filled in only once it has
   * been drawn.
   */
  override async render(): Promise<this> {
    await this.draw();
    await this.showNumbers();
    return this;
  }

  async showNumbers(): Promise<void> {
    const chosen = this.$('#support-country').val();
    const option = this.options().find(({ text }) => text === chosen);
    // `number` may be one key or several: `flat` turns both 'A' and ['A', 'B'] into a plain list.
    // With the empty entry chosen the list is empty, which clears the numbers shown before.
    const numbers = await getStrings(option ? [option.number].flat() : []);
    this.$('#support-numbers').html(numbers.map((number) => `<p>${holdNumbers(number)}</p>`).join(''));
  }

  back(): Promise<void> {
    return router.navigate(this.cameFrom);
  }
}

registerView(SupportView);

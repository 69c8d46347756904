/*
 * Lets a language be picked from a list and then turns on a flag in `localStorage` before opening
 * the list of forms. Cancelling goes to the login screen and changes neither the language nor the
 * flag.
 */
import { CurrentContext } from '../session';
import { languageOptions, offeredLanguages } from './languages';
import { PageView, type Texts } from './PageView';
import { iconOf, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

/** Switches screenshot mode on, in the language whose screens are to be captured. */
export class ScreenshotModeSelectionView extends PageView {
  static {
    Object.assign(this.prototype, {
      id: 'screenshot-mode-view',
      templateStrings: { title: 'LANGUAGE', next: 'NEXT', cancel: 'CANCEL' },
      events: { 'click #next': 'start', 'click #cancel-mode': 'cancel' },
    });
  }

  override async markup({ title, next, cancel }: Texts): Promise<string> {
    // The list has no visible label of its own, so the title also serves as its `aria-label`.
    return pageMarkup({
      title,
      content: `<select id="language" class="form-control" aria-label="${title}">
        ${languageOptions(offeredLanguages({ alsoInactive: true }))}</select>`,
      footer: `<button type="button" id="cancel-mode" class="btn">${cancel}</button>
        <button type="button" id="next" class="btn btn-primary">${next}${await iconOf('NEXT')}</button>`,
    });
  }

  async start(): Promise<void> {
    // The language is awaited before the move, so that the next screen looks up its texts in the
    // chosen one.
    await CurrentContext().setContextLanguage(String(this.$('#language').val()));
    // `localStorage` outlives a reload, so the mode stays on until the key is removed.
    localStorage.setItem('screenshot', 'true');
    await router.navigate('screenshot');
  }

  cancel(): Promise<void> {
    return router.navigate('login');
  }
}

registerView(ScreenshotModeSelectionView);

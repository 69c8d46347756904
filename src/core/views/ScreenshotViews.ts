/*
 * Holds the two screens of screenshot mode, which share one key in `localStorage`. The first sets
 * the language and the key and then navigates to the list of forms; the second opens forms from
 * that list and removes the key on leaving. Both classes are put in the registry under their names
 * as soon as the module loads.
 */
import { QV } from '@/application';
import { openQuestionnaire } from '../questionnaire/openQuestionnaire';
import { COOL } from '../registry';
import { CurrentContext } from '../session';
import { getText } from '../text';
import { languageOptions, offeredLanguages } from './languages';
import { PageView, type Texts } from './PageView';
import { icon, iconOf, listLink, pageMarkup } from './pageMarkup';
import { router } from './router';

/**
 * `start` writes this key and `leave` removes it; if the two differed, the mode would stay on
 * after leaving.
 */
const MODE = 'screenshot';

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
    return pageMarkup({
      title,
      content: `<select id="language" class="form-control" aria-label="${title}">
        ${languageOptions(offeredLanguages())}</select>`,
      footer: `<button type="button" id="cancel-mode" class="btn">${cancel}</button>
        <button type="button" id="next" class="btn btn-primary">${next}${await iconOf('NEXT')}</button>`,
    });
  }

  async start(): Promise<void> {
    // Has to finish before the navigation, as the next screen fetches its names and texts while it
    // is drawn.
    await CurrentContext().setContextLanguage(String(this.$('#language').val()));
    localStorage.setItem(MODE, 'true');
    await router.navigate('screenshot');
  }

  /**
   * Nothing has been stored at this point, so there is nothing to undo.
   */
  cancel(): Promise<void> {
    return router.navigate('login');
  }
}

/** Every form of the study, to be opened whether it is due or not. */
export class ScreenshotView extends PageView {
  static {
    Object.assign(this.prototype, {
      id: 'screenshot-view',
      templateStrings: { title: 'STORED_REPORTS', cancel: 'CANCEL' },
      events: { 'click .list-link': 'open', 'click #cancel-mode': 'leave' },
    });
  }

  override async markup({ title, cancel }: Texts): Promise<string> {
    const links = await Promise.all(
      QV.StudyDesign.questionnaires.map(async (questionnaire) => {
        // Serves twice: as the namespace in which the form's name is looked up and as the id that
        // `open` gets back from the link.
        const id = String(questionnaire.id);
        const name = await getText({ namespace: id, key: questionnaire.get('displayName') });
        return listLink(id, name, icon('form'));
      }),
    );
    return pageMarkup({
      title,
      content: `<div class="link-list">${links.join('')}</div>`,
      footer: `<button type="button" id="cancel-mode" class="btn">${cancel}</button>`,
    });
  }

  open(event: JQuery.ClickEvent): Promise<void> {
    // Reads the link that the handler is bound to, not the inner element that was hit.
    return openQuestionnaire(event.currentTarget.id);
  }

  leave(): Promise<void> {
    // Comes before the navigation, so that the login screen already finds the mode off.
    localStorage.removeItem(MODE);
    return router.navigate('login');
  }
}

COOL.add('ScreenshotModeSelectionView', ScreenshotModeSelectionView);
COOL.add('ScreenshotView', ScreenshotView);

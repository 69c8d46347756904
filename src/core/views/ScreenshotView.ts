/*
 * Lists the study's questionnaires as links and opens the one that is clicked. The questionnaire's
 * id ties the two steps together: `markup` gives it to the link and `open` reads it back from
 * there. Leaving also ends screenshot mode.
 */
import { QV } from '@/application';
import { openQuestionnaire } from '../questionnaire/openQuestionnaire';
import { getText } from '../text';
import { PageView, type Texts } from './PageView';
import { icon, listLink, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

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
    // The names are looked up side by side, yet `Promise.all` keeps the study's order, whichever
    // comes first.
    const links = await Promise.all(
      QV.StudyDesign.questionnaires.map(async (questionnaire) => {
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
    // `currentTarget` is the link itself even when the click lands on the icon inside it, which
    // `target` would give.
    return openQuestionnaire(event.currentTarget.id);
  }

  leave(): Promise<void> {
    localStorage.removeItem('screenshot');
    return router.navigate('login');
  }
}

registerView(ScreenshotView);

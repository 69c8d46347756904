/*
 * Builds the page that names the app, study, sponsor and protocol and shows the privacy notice.
 * `markup` gets the page's own texts ready-made, adds the values from `QV` and the session, and
 * fetches the numbered paragraphs through `privacyNotice`. The back button leads to the toolbox.
 */
import { QV } from '@/application';
import { getCurrentProtocol } from '../session';
import { escapeHtml, getStrings } from '../text';
import { PageView, type Texts } from './PageView';
import { backButton, pageMarkup } from './pageMarkup';
import { registerView } from './registerView';
import { router } from './router';

/** The paragraphs of the privacy notice; a lead-in is followed by the items of its list. */
const paragraphs = Array.from({ length: 13 }, (_, index) => String(index + 1));
const listItems = ['4', '6', '9', '10', '11', '12'];

export async function privacyNotice(): Promise<string> {
  const texts = await getStrings(paragraphs);
  // Relies on the texts coming in the order of their keys: index 3 is paragraph "4", which is in
  // `listItems` and gets the class "item".
  return texts
    .map((text, index) => `<p class="${listItems.includes(paragraphs[index]) ? 'item' : ''}">${text}</p>`)
    .join('');
}

/** Which app and study this is, and what becomes of a person's data. */
export class AboutView extends PageView {
  static {
    // Set on the prototype, these are there while the base constructor runs; class fields would be
    // set only after it.
    Object.assign(this.prototype, {
      id: 'about-view',
      templateStrings: {
        title: 'ABOUT',
        product: 'CORE_PRODUCT_VERSION_LABEL',
        study: 'STUDY_VERSION',
        sponsor: 'SPONSOR',
        protocol: 'PROTOCOL',
        privacyLabel: 'PRIVACY_POLICY_TEXT_LABEL',
        privacyText: 'PRIVACY_POLICY_TEXT',
        privacy: 'PRIVACY_POLICY',
        back: 'BACK',
      },
      events: { 'click #back': 'back' },
    });
  }

  override async markup(texts: Texts): Promise<string> {
    // The names are texts that may hold markup and go in as they are; the values are plain and are
    // escaped.
    const facts = [
      [texts.product, QV.coreVersion],
      [texts.study, QV.StudyDesign.studyVersion],
      [texts.sponsor, QV.StudyDesign.clientName],
      [texts.protocol, getCurrentProtocol()],
    ].map(([name, value]) => `<div><dt>${name}</dt><dd>${escapeHtml(value)}</dd></div>`);
    return pageMarkup({
      title: texts.title,
      content: `<dl class="facts">${facts.join('')}</dl>
        <p><strong>${texts.privacyLabel}</strong>${texts.privacyText}</p>
        <details><summary>${texts.privacy}</summary><div class="long-text">${await privacyNotice()}</div></details>`,
      footer: await backButton(texts.back),
    });
  }

  back(): Promise<void> {
    return router.navigate('toolbox');
  }
}

registerView(AboutView);

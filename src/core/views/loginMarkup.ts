/*
 * Builds the HTML of the sign-in screen and, on loading, registers the template for showing a
 * language by its own name. The markup carries the parts for several situations at once, with
 * those not always needed hidden and the submit button disabled. Whoever draws the page has to
 * fill the lists and reveal what applies.
 */
import { QV } from '@/application';
import { templates } from '../text';
import type { Texts } from './PageView';
import { backButton, fieldMarkup, icon, iconOf, pageMarkup } from './pageMarkup';

// The view for choosing a practice language names this template by the key
// DEFAULT:LanguageSelection, so namespace and name must keep matching it.
templates.add({
  namespace: 'DEFAULT',
  name: 'LanguageSelection',
  template: `<span class="{{ item.cssClass }}" dir="{{ item.dir }}" lang="{{ item.id }}"
    style='font-family: {{ item.fontFamily }}'>{{ item.localized }}</span>`,
});

/** The sign-in screen. Its foot shows only where the screen has somewhere to go besides signing in. */
export async function loginMarkup(texts: Texts, { isNumeric }: { isNumeric: boolean }): Promise<string> {
  const extract = `<button type="button" id="extract-data" class="btn btn-link">${texts.extract}</button>`;
  // as const keeps the type as the literal that fieldMarkup accepts. A numeric password only
  // brings up the number keys; the field itself still takes other characters.
  const password = { id: 'password', label: texts.password, type: 'password', numeric: isNumeric } as const;
  // The texts go into the markup unescaped. The form's onsubmit returns false because a submission
  // by the browser would reload the page, and a reload starts the app from the beginning.
  return pageMarkup({
    title: texts.title,
    after: `<button type="button" id="sync-button" class="btn btn-link">${icon('sync')}${texts.sync}</button>`,
    content: `<form class="login-form" novalidate onsubmit="return false">
        <div class="form-group user-group">
          <label for="user">${texts.user}</label>
          <span id="user-icon" class="icon user-icon" aria-hidden="true"></span>
          <select id="user" class="form-control"></select>
          <span id="chosen-user" hidden></span>
          <div id="known-users" hidden></div>
        </div>
        ${fieldMarkup({ ...password, autocomplete: 'current-password', secret: true })}
        <div id="admin-language-selection" class="form-group" hidden>
          <label for="language">${texts.language}</label>
          <select id="language" class="form-control"></select>
        </div>
        <div id="form-error" class="notice notice-error" role="alert"></div>
        <button type="submit" id="submit" class="btn btn-primary btn-block" disabled>
          ${texts.login}${await iconOf('LOGIN')}</button>
      </form>
      <div class="login-links">
        <button type="button" id="forgot-password" class="btn btn-link">${texts.forgot}</button>
        <button type="button" id="support" class="btn btn-link">${texts.support}</button>
        ${QV.StudyDesign.showDataExtractor && QV.Class.DataExtractor ? extract : ''}
      </div>`,
    footer: `${await backButton(texts.back)}
      <button type="button" id="next" class="btn btn-primary">${texts.next}${await iconOf('NEXT')}</button>`,
    hideFooter: true,
  });
}

/*
 * Checks which languages a new user is offered, depending on role, the site's country and a
 * study's own filter, and what a change of role does to answers already given. The setup registers
 * texts for five language pairs and a study design that marks each as active or not and as
 * site-facing or not. Widgets are opened through the shared testing helpers, and the offers are
 * read from the items on the widget's model.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { mix } from '@/core/registry';
import { buildRoles, CurrentContext } from '@/core/session';
import { Site, Sites } from '@/core/storage/models/Site';
import { strings } from '@/core/text';
import { ask, openQuestionnaire, registerTexts } from '@/core/widgets/testing';
import '@/core/widgets';
import { Tev_createLanguageSelection_Mixin } from '../mixins/Tev_createLanguageSelection_Mixin';
import '.';

/**
 * The id is a two-letter language, a hyphen and a locale, so `slice(3)` turns "nl-BE" into "BE",
 * the one locale the row is displayed for.
 */
const row = (id: string, siteFacing: boolean, active = true) => ({
  id,
  active,
  mappedFrom: false as const,
  siteFacing,
  subjectFacing: true,
  displayLocales: [id.slice(3)],
});

beforeEach(async () => {
  document.body.innerHTML = '';
  localStorage.clear();
  registerTexts({});
  for (const pair of ['en-US', 'nl-BE', 'fr-BE', 'de-BE', 'ar-EG']) {
    const [language, locale] = pair.split('-');
    const direction = language === 'ar' ? 'rtl' : 'ltr';
    strings.addLanguageResources({
      namespace: 'CORE',
      language,
      locale,
      direction,
      localized: pair.toUpperCase(),
      resources: {},
    });
  }
  QV.StudyDesign = {
    roles: buildRoles([
      { id: 'site', displayName: 'S', addPermissionsList: ['ALL'] },
      { id: 'subject', displayName: 'P' },
    ]),
    languageConfig: {
      siteFacingRoles: ['admin', 'site'],
      subjectFacingRoles: ['subject', 'caregiver'],
      languages: [
        row('en-US', true),
        ...['nl-BE', 'fr-BE', 'de-BE'].map((id) => row(id, false)),
        row('ar-EG', false, false),
      ],
    },
  } as any;
  CurrentContext().role = 'site';
  // A site left by an earlier case would bring its own country code.
  await new Sites().clear();
});

const offered = (widget: any) =>
  widget.model.get('items').map((item: any) => `${item.language}-${item.locale}`);

// A subject in BE gets the three rows displayed there. The site-facing roles get en-US, even in
// BE. A role in neither list gets every active language whatever the country, and the inactive
// ar-EG is offered to nobody.
it.each([
  ['subject', 'BE', ['nl-BE', 'fr-BE', 'de-BE']],
  ['site', 'BE', ['en-US']],
  ['admin', 'US', ['en-US']],
  ['stranger', 'US', ['en-US', 'nl-BE', 'fr-BE', 'de-BE']],
])('offers a new %s at a site in %s: %s', async (newUserRole, countryCode, expected) => {
  await new Site({ countryCode }).save();
  const questionnaire = openQuestionnaire();
  questionnaire.data.newUserRole = newUserRole;
  expect(offered(await ask({ type: 'LanguageSelectWidget' }, { questionnaire }))).toEqual(expected);
});

it("a study's own filter removes languages and orders nothing", async () => {
  // No site is stored in this test; the locale comes from local storage instead.
  localStorage.setItem('Tev_SiteLocale', 'BE');
  // The filter drops nl-BE and returns de-BE before fr-BE, but the offer keeps the configured
  // order.
  QV.StudyDesign.languageConfig.customFiltering = async (pairs: string[]) => pairs.slice(1).reverse();
  const questionnaire = openQuestionnaire();
  questionnaire.data.newUserRole = 'subject';
  expect(offered(await ask({ type: 'LanguageSelectWidget' }, { questionnaire }))).toEqual(['fr-BE', 'de-BE']);
});

it('a new role empties the password with its mark, and asks for one of its own languages', async () => {
  localStorage.setItem('Tev_SiteLocale', 'BE');
  const questionnaire = openQuestionnaire();
  questionnaire.getQuestions = () => questionnaire.questionViews;
  const language = await ask({ type: 'LanguageSelectWidget' }, { questionnaire, id: 'L' });
  const password = await ask(
    { type: 'TempPasswordTextBox', configuration: { obfuscate: false } },
    { questionnaire, id: 'P' },
  );
  const params = { language: 'LANGUAGE', password: 'PASSWORD' };
  const role = await ask({ type: 'RoleSelectWidget', params }, { questionnaire, id: 'R' });
  // The role widget looks for its questions by class on `$el`, so each view gets its widget's
  // element and the matching class; the role question gets none.
  for (const view of questionnaire.questionViews) {
    view.$el = view.widget.$el;
    view.$el.addClass({ L: 'LANGUAGE', P: 'PASSWORD' }[view.id as string] ?? '');
  }
  // Both questions are answered first, so that there is something for the new role to take away.
  language.$('select').val('en-US').trigger('change');
  password.$('input').val('1234').trigger('input');
  expect([language.completed, password.completed]).toEqual([true, true]);

  role.$('select').val('subject').trigger('change');
  // The role is answered after the emptying and the refresh, so once this answer is there the
  // other effects can be checked.
  await vi.waitFor(() => expect(role.answer?.get('response')).toBe('{"role":"subject"}'));
  // The earlier choice, en-US, isn't offered to a subject, so the selection falls back to empty
  // and the question is open again.
  expect([language.completed, language.$('select').val(), password.completed]).toEqual([false, '', false]);
  expect(offered(language)).toEqual(['nl-BE', 'fr-BE', 'de-BE']);
  expect(password.$('.has-feedback, .form-control-feedback').length).toBe(0);
});

it('lists every active language for training, by code, with the current one selected', async () => {
  // The mixin is put on an empty class, which shows that the method needs nothing from a real
  // view.
  const View = mix(class {}).with(Tev_createLanguageSelection_Mixin);
  const choices = await new View().createLanguageSelectionData(true, true);
  // Sorted by code and not in configured order, where en-US comes first. The inactive ar-EG is
  // missing here as well.
  expect(choices.map(({ id, selected }: any) => [id, selected])).toEqual([
    ['de-BE', false],
    ['en-US', true],
    ['fr-BE', false],
    ['nl-BE', false],
  ]);
  // Now ar-EG is active and the sole language; its direction comes from the registered texts and
  // decides the CSS classes.
  QV.StudyDesign.languageConfig.languages = [row('ar-EG', true)];
  const [arabic] = await new View().createLanguageSelectionData();
  expect(arabic).toMatchObject({ dir: 'rtl', cssClass: 'right-direction text-right-absolute' });
});

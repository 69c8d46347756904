/*
 * Tests the login set-up mixin on a small sign-in screen, and the handheld diary's choice of first
 * screen. The sign-in screen logs its steps in an array, so the tests can compare the order of
 * drawing, rules and validation. The diary is created through the registry, which the import of
 * its view has filled.
 */
import Backbone from 'backbone';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { COOL, mix } from '@/core/registry';
import { Ruvex } from '@/core/rules';
import { templates } from '@/core/text';
import { View } from '@/core/views/View';
import { registerTexts } from '@/core/widgets/testing';
import { Tev_userLoginSetup_Mixin } from '@/Tev_Core/common/mixins/Tev_userLoginSetup_Mixin';
import './Tev_HHQuestionnaireView';

/**
 * The names hold markup on purpose: the first test expects it to come out of the template
 * unescaped.
 */
const languages = ['de-DE', 'en-US'].map((id) => ({
  id,
  localized: `<i>${id}</i>`,
  selected: id === 'en-US',
}));

/** A sign-in screen as the core draws it, with a record of what was done to it. */
class SignIn extends View {
  /**
   * The order of entries is what the tests compare; the spy rule writes here as well.
   */
  steps: string[] = [];
  viewTriggerName = 'LOGIN';
  languageSelectionTemplate = 'TEST:Language';
  subject = { id: 1 };
  user = { get: () => 'Admin' };
  hasBackArrow = true;
  hasForwardArrow = false;
  /**
   * Stands for a changed language: when true, the mixin draws the screen again instead of firing
   * the trigger.
   */
  again = false;
  /**
   * Only a type. A real field here would sit on the instance and could hide the mixin's method of
   * this name.
   */
  declare userLoginSetup: () => Promise<this>;
  /**
   * Functions held in fields belong to the instance, so they win over mixin methods of the same
   * name on the prototype.
   */
  createLanguageSelectionData = async () => languages;
  renderUsers = async () => void this.steps.push('users');
  translateToUserLanguage = async () => this.again;
  getTemplate = (name: string) => templates.getTemplateFromKey(name);
  validate = () => this.steps.push('validated');

  override async render() {
    this.steps.push('drawn');
  }

  /**
   * Must run after the markup is in place, since a lookup in an empty element finds nothing.
   */
  buildSelectors(): void {
    for (const name of ['language', 'next', 'back', 'footer', 'forgotPassword']) {
      Object.assign(this, { [`$${name}`]: this.$(`#${name}`) });
    }
  }
}

function signIn(): any {
  const view = new (mix(SignIn).with(Tev_userLoginSetup_Mixin))();
  // The language block and the footer start hidden and the links visible, so the first test can
  // see the set-up change both kinds.
  view.el.innerHTML = `<a id="forgotPassword"></a><div id="admin-language-selection" hidden>
    <select id="language"></select></div><a id="next"></a><a id="back"></a><footer id="footer" hidden></footer>`;
  view.buildSelectors();
  return view;
}

/**
 * The fixed id lets `afterEach` remove the rule, which would otherwise fire in later tests.
 */
const rule = (trigger: string, action: () => void) =>
  Ruvex.rules.add({ id: 'spy', trigger, resolve: [{ action }] });

beforeEach(() => {
  templates.add({ namespace: 'TEST', name: 'Language', template: '<b>{{ item.localized }}</b>' } as any);
});

afterEach(() => {
  Ruvex.rules.remove('spy');
  localStorage.clear();
});

// Two set-ups in a row must give the same steps twice and still leave one list wrapper.
it("runs the study's rules before the screen is validated, and replaces the language list at each drawing", async () => {
  const view = signIn();
  rule('LOGIN:Rendered', () => view.steps.push('rules'));
  await view.userLoginSetup();
  await view.userLoginSetup();
  // The spread turns the two holes of `Array(2)` into real entries; `flatMap` on the bare array
  // would skip them and give an empty list.
  expect(view.steps).toEqual([...Array(2)].flatMap(() => ['users', 'rules', 'validated']));
  expect(view.$('.ts-wrapper').length).toBe(1);
  expect([view.$('#language').val(), view.$('.item').html()]).toEqual(['en-US', '<b><i>en-US</i></b>']);
  const hidden = ['forgotPassword', 'admin-language-selection', 'next', 'back', 'footer'];
  expect(hidden.map((id) => view.$(`#${id}`).prop('hidden'))).toEqual([true, false, true, false, false]);
});

// The stubbed `render` only logs "drawn" and fires nothing, so the missing "rules" entry shows
// that the first pass left the trigger out.
it('leaves the trigger to the second drawing when the language changes', async () => {
  const view = signIn();
  view.again = true;
  rule('LOGIN:Rendered', () => view.steps.push('rules'));
  await view.userLoginSetup();
  expect(view.steps).toEqual(['users', 'drawn', 'validated']);
});

// The throwing rule must not reject the set-up, nor keep the validation from running.
it('can be used though a rule failed', async () => {
  const view = signIn();
  rule('LOGIN:Rendered', () => {
    throw new Error('no');
  });
  await expect(view.userLoginSetup()).resolves.toBe(view);
  expect(view.steps).toEqual(['users', 'validated']);
});

// Rows give the stored mode, the screen asked for, the screen shown and the stack. The branch to
// S2 counts in the first row; screenshot mode ignores it; asking for S3 passes over the choice and
// leaves the stack empty.
it.each([
  ['', undefined, 'S2', ['S2']],
  ['on', undefined, 'S1', ['S1']],
  ['', 'S3', 'S3', []],
])('with screenshots "%s", opening a diary at %s shows %s', async (mode, asked, shown, stack) => {
  if (mode) localStorage.setItem('screenshot', mode);
  registerTexts({}, 'D');
  // Makes the initial branch apply whenever it is evaluated, so S1 in the second row can come only
  // from screenshot mode.
  QV.Branching.branchFunctions.yes = async () => true;
  const model = { id: 'D', screens: ['S1', 'S2', 'S3'], displayName: 'N', affidavit: false };
  const initialScreen = [{ branchTo: 'S2', branchFunction: 'yes' }];
  QV.StudyDesign = {
    questionnaires: new Backbone.Collection([{ ...model, initialScreen }]),
    screens: model.screens.map((id) => ({ id, questions: [] })),
    questions: [],
    roles: new Backbone.Collection(),
  } as any;
  vi.stubGlobal('scrollTo', () => {});
  const view = COOL.new('QuestionnaireView', { id: 'D' });
  await view.render(asked);
  expect([view.currentScreenId, view.screenStack]).toEqual([shown, stack]);
  view.remove();
});

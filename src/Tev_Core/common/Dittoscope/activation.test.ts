/*
 * Checks how the tool comes to life: the gate that allows it, the access code before its bar, its
 * start from the sign-in screen's rule, and the browser detection. Each test begins with a
 * prepared environment and an empty object in `Tev.Automation`, which the start-up rule later
 * replaces with the real controller.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Ruvex } from '@/core/rules';
import { View } from '@/core/views/View';
import { Tev } from '../Tev';
import { allowTevAutomationUtil, registerExpressionAllowTevAutomation } from './gate';
import { getBrowser } from './getBrowser';
import { automationLateBinding_Common, automationLateBinding_HH } from './lateBinding';
import { answer, prepareTool } from './testing';
import '../expressions/modes';

beforeEach(async () => {
  await prepareTool();
  Tev.Automation = {};
});
// Without this the faked prompt and user agent would reach into the tests that follow.
afterEach(() => vi.restoreAllMocks());

// `constructor` is a name that every plain object inherits, so the gate must not take its mere
// presence in `enabledIn` for a yes.
it.each([
  ['dev', { dev: true }, true],
  ['individual', { dev: true }, false],
  ['constructor', { dev: true }, false],
  ['production', { production: true }, false],
  ['ust', { ust: true }, false],
  [undefined, { trainerMode: true }, true],
  ['dev', undefined, false],
])('in the environment "%s" with %j the gate says %s', (id, enabledIn, answer) => {
  // Without an id the environment itself stays undefined, rather than becoming an object with no
  // id.
  QV.environment = id && ({ id } as any);
  QV.StudyDesign.dittoscopeConfig.enabledIn = enabledIn;
  expect(allowTevAutomationUtil()).toBe(answer);
  // The answer holds for the run.
  QV.StudyDesign.dittoscopeConfig.enabledIn = { dev: !answer };
  expect(allowTevAutomationUtil()).toBe(answer);
});

it('asks for the code before it shows the bar, and toggles nothing while it is busy', async () => {
  const { AutomationController } = await import('./AutomationController');
  const tool = new AutomationController();
  // `init`, which would otherwise render the bar, isn't called here.
  await tool.controlsView.render();
  const prompt = vi.spyOn(window, 'prompt').mockReturnValue('3918');
  tool.toggleAutomationControlsByClick();
  expect([tool.controlsView.isShown(), vi.mocked(window.alert).mock.lastCall]).toEqual([
    false,
    ['Incorrect Dittoscope access code.'],
  ]);
  prompt.mockReturnValue('3917');
  tool.toggleAutomationControlsByClick();
  expect(tool.controlsView.isShown()).toBe(true);
  // The bar is visible now, so the click skips the prompt and goes straight to the toggle, which
  // refuses during a playback.
  tool.playingScript = true;
  tool.toggleAutomationControlsByClick();
  expect(await answer('ok')).toContain('Cannot toggle');
  expect(tool.controlsView.isShown()).toBe(true);
});

it('comes up once, with the first sign-in screen, and then watches every view', async () => {
  registerExpressionAllowTevAutomation();
  const [{ rules = [], templates = [], messages = [] }] = automationLateBinding_Common;
  // Adding a rule, template or message to the common binding means changing these counts.
  expect([rules, templates, messages].map(({ length }) => length)).toEqual([1, 14, 19]);
  for (const rule of [...rules, ...automationLateBinding_HH[0].rules!]) Ruvex.rules.add(rule);
  // With this key set, the sign-in screen must not start the tool: the empty object stays in
  // place.
  localStorage.setItem('screenshot', 'true');
  await Ruvex.trigger('LOGIN:Rendered');
  expect(Tev.Automation.isInitialised).toBeUndefined();

  localStorage.removeItem('screenshot');
  // `init` toggles the fresh bar when its state differs from this stored one.
  localStorage.setItem('Tev_Automation_is_shown', 'true');
  await Ruvex.trigger('LOGIN:Rendered');
  const tool = Tev.Automation;
  // A second start would also throw, since the hook on `View` refuses to be installed twice.
  await Ruvex.trigger('LOGIN:Rendered');
  expect(Tev.Automation).toBe(tool);
  expect(document.querySelectorAll('[id^=DITTOSCOPE]')).toHaveLength(6);
  expect(tool.controlsView.isShown()).toBe(true);

  const watched = vi.spyOn(tool, 'monitorEvents');
  // The class name matters: `giveId` finds the row by `constructor.name`. Subject rows take the
  // model's id as it is, so the blank in `s 1` stays, where a visit or form row would get an
  // underscore.
  class SubjectRowView extends View {}
  const row = new SubjectRowView({ model: { id: 's 1' } as any });
  expect([watched.mock.calls.length > 0, row.el.id]).toEqual([true, 's 1']);
});

// The version is the major number as text. In the first row it comes from `Version/4.0`, not from
// Chrome's 74.
it.each([
  ['Version/4.0 Chrome/74.0.3 Mobile Safari/537.36', 'Chrome', '4'],
  ['Chrome/120.0 Safari/537.36 Edge/18.1', 'Opera', '18'],
  ['Chrome/120.0 Safari/537.36 OPR/99.1', 'Opera', undefined],
  ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko', 'IE', '11'],
  ['Mozilla/5.0 Gecko/20100101 Firefox/115.0', 'Firefox', '115'],
])('reads the browser from "%s"', (userAgent, name, version) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent);
  expect(getBrowser()).toEqual({ name, version });
});

import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { AutomationController } from '../AutomationController';
import { DittoscopeScriptsManager } from '../storage/DittoscopeScriptsManager';
import { StateManager } from '../storage/StateManager';
import { answer, script, startTool } from '../testing';

let tool: AutomationController;
const find = <E extends HTMLElement>(selector: string) => document.querySelector<E>(selector)!;
const shown = () =>
  [...document.querySelectorAll<HTMLElement>('#auto-buttons .btn')]
    .filter(({ hidden }) => !hidden)
    .map(({ id }) => id)
    .join(' ');
const press = async (button: string, dialog: string): Promise<HTMLElement> => {
  find(button).click();
  return vi.waitFor(() => find(`#${dialog}:not([hidden])`) ?? Promise.reject(new Error(dialog)));
};

beforeAll(async () => {
  tool = await startTool();
});
beforeEach(() => {
  localStorage.clear();
  tool.controlsView.refreshControls();
});

it.each([
  [{}, 'play-pause record import save-to-file state-action'],
  [{ recordingScript: true }, 'stop capture-screenshot'],
  [{ playingScript: true }, 'play-pause stop'],
  [{ playingScript: true, playingScriptPaused: true }, 'play-pause step-forward stop'],
])('offers in the mode %j: %s', (mode, buttons) => {
  Object.assign(tool, mode);
  tool.controlsView.refreshControls();
  expect(shown()).toBe(buttons);
  Object.assign(tool, { recordingScript: false, playingScript: false, playingScriptPaused: false });
});

it('offers to play and to export what there is', async () => {
  const disabled = () => [...document.querySelectorAll('#auto-buttons :disabled')].map(({ id }) => id);
  expect(disabled()).toEqual(['play-pause', 'share', 'save-to-file']);
  new StateManager().setBackup('a', '{}');
  tool.controlsView.refreshControls();
  expect(disabled()).toEqual(['play-pause']);
  const chooser = await press('#save-to-file', 'auto-export-action-view');
  expect([...chooser.querySelectorAll('.btn')].map((button) => button.matches(':disabled'))).toEqual([
    true,
    false,
    false,
  ]);
  const list = await press('#auto-export-action-view #state', 'auto-export-state-download-view');
  expect(find<HTMLButtonElement>('#record').disabled).toBe(true);
  list.querySelector<HTMLElement>('#cancel')!.click();
  expect(find<HTMLButtonElement>('#record').disabled).toBe(false);
});

it('lists scripts by character code and as plain text, and deletes the chosen one', async () => {
  const names = ['b', '_', 'Z', '<b>"1"</b>'];
  for (const name of names) new DittoscopeScriptsManager().setScript(name, script(tool));
  tool.controlsView.refreshControls();
  const dialog = await press('#play-pause', 'auto-play-script-view');
  const list = dialog.querySelector<HTMLSelectElement>('#scripts')!;
  expect([...list.options].map(({ text }) => text)).toEqual(['<b>"1"</b>', 'Z', '_', 'b']);
  expect(dialog.querySelector<HTMLSelectElement>('#languages')!.options[0].value).toBe('en-US');
  const button = dialog.querySelector<HTMLButtonElement>('#delete')!;
  expect(button.disabled).toBe(true);
  list.value = '<b>"1"</b>';
  list.dispatchEvent(new Event('change'));
  button.click();
  expect(await answer('ok')).toContain('<b>"1"</b>');
  await vi.waitFor(() => expect(list.options).toHaveLength(3));
  expect(button.disabled).toBe(true);
  dialog.querySelector<HTMLElement>('#cancel')!.click();
});

it('keeps the automatic state, and the dialog of a state that could not be saved', async () => {
  new StateManager().setBackup(StateManager.autosaveStateName, '{}');
  await press('#state-action', 'auto-state-action-view');
  const loading = await press('#auto-state-action-view #load', 'auto-load-state-view');
  const list = loading.querySelector('select')!;
  list.value = StateManager.autosaveStateName;
  list.dispatchEvent(new Event('change'));
  loading.querySelector<HTMLElement>('#delete')!.click();
  expect(window.alert).toHaveBeenLastCalledWith('__Autosave__ cannot be deleted.');
  loading.querySelector<HTMLElement>('#cancel')!.click();

  await press('#state-action', 'auto-state-action-view');
  const saving = await press('#auto-state-action-view #save', 'auto-save-state-view');
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  saving.querySelector('input')!.value = 'new';
  saving.querySelector<HTMLElement>('#save')!.click();
  await vi.waitFor(() =>
    expect(window.alert).toHaveBeenLastCalledWith(expect.stringContaining('could not be saved')),
  );
  expect(saving.isConnected).toBe(true);
  full.mockRestore();
  // The name can be typed at once, and Enter takes it.
  expect(document.activeElement).toBe(saving.querySelector('input'));
  const enter = new KeyboardEvent('keydown', { key: 'Enter', cancelable: true });
  document.activeElement!.dispatchEvent(enter);
  await vi.waitFor(() => expect(saving.isConnected).toBe(false));
});

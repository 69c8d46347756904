/*
 * Checks the script store, the upgrade of old script entries and the state manager against
 * localStorage and IndexedDB, through their public methods. Tests mostly write with one manager
 * and read with a new one, which shows that the data reached the storage and not just the memory
 * of an object. Imports run through `importAll`, which turns the final callback into a promise,
 * and `alerts` gathers what the user was told. Spies are restored after each test, so a storage
 * made full in one has room again in the next.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { COOL } from '@/core/registry';
import { Users } from '@/core/storage';
import { answer, prepareTool } from '../testing';
import { DittoscopeScriptsManager } from './DittoscopeScriptsManager';
import { DittoscopeV24Upgrader } from './DittoscopeV24Upgrader';
import { StateManager } from './StateManager';

const script = [{ autoVersion: 27 }, { event: 'click' }] as any;
const alerts = () => vi.mocked(window.alert).mock.calls.flat();
/**
 * Makes each write to localStorage throw as a full one does, while reads go on working. The spy
 * sits on the prototype, where `setItem` is defined.
 */
const fullStorage = () =>
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });

/** What an import of files with these contents answers. */
function importAll(manager: 'scripts' | 'states', ...contents: unknown[]): Promise<boolean> {
  // Strings go in untouched, which lets a test supply broken JSON such as `{`; other values are
  // turned into JSON first.
  const files = contents.map(
    (content) => new File([typeof content === 'string' ? content : JSON.stringify(content)], 'f.json'),
  );
  // An array can stand in for the file list, since the import only asks for its length and spreads
  // it.
  const input = { files } as unknown as HTMLInputElement;
  return new Promise((resolve) =>
    manager === 'scripts'
      ? DittoscopeScriptsManager.importScriptFiles(input, resolve)
      : StateManager.importStateFiles(input, resolve),
  );
}

beforeEach(prepareTool);
afterEach(() => vi.restoreAllMocks());

describe('the script store', () => {
  it('keeps scripts under any name, in their order, and hands out copies', () => {
    // `__proto__` is the hard one: assigned on an ordinary object it would set the prototype and
    // store no entry.
    const names = ['b/../"<i>', '__proto__', 'a'];
    for (const name of names) new DittoscopeScriptsManager().setScript(name, script);
    const scripts = new DittoscopeScriptsManager();
    expect(scripts.getScriptsNamesArray()).toEqual(names);
    expect(scripts.checkScriptExists('constructor')).toBeUndefined();
    // Shortens the script that was handed out; the next line would see the loss if it were the
    // stored one.
    scripts.getScript('__proto__').pop();
    expect(scripts.getScript('__proto__')).toEqual(script);
    scripts.deleteScript('__proto__');
    expect(new DittoscopeScriptsManager().getScriptsNamesArray()).toEqual(['b/../"<i>', 'a']);
    expect(() => scripts.getScript('__proto__')).toThrow('__proto__');
  });

  // In the second case the slash, the space and the backslash each become a hyphen. The dots stay,
  // but without a separator they lead nowhere.
  it.each([
    ['lab day 1', 'SCRIPT-lab-day-1.json'],
    ['../a b\\c', 'SCRIPT-..-a-b-c.json'],
  ])('names the file of "%s" so that it stays in its folder', (name, file) => {
    expect(DittoscopeScriptsManager.generateFileName(name)).toBe(file);
  });

  // `7` is valid JSON but no record, and `{` isn't JSON at all. Either way two alerts follow: the
  // reason for the file, then the summary for the whole import.
  it.each([
    [7, 'File is missing a "name" key'],
    [{ name: 'a', script }, 'File is missing a "steps" key'],
    [{ name: ' ', script, steps: '' }, 'The name in this file is not defined'],
    [{ name: 'a', script: [], steps: '' }, 'The script in this file is empty'],
    ['{', expect.stringContaining('SyntaxError')],
  ])('refuses the file %j', async (content, message) => {
    expect(await importAll('scripts', content)).toBe(false);
    expect(alerts()).toEqual([message, 'An error occurrred during import']);
    expect(new DittoscopeScriptsManager().getScriptCount()).toBe(0);
  });

  it('imports the good files, and never over a stored script', async () => {
    new DittoscopeScriptsManager().setScript('a', script);
    // Not awaited yet, because the dialog has to be answered while the import is under way. The
    // name ` a ` is trimmed and so meets the stored `a`; the refusal makes the whole import false,
    // yet `b` is kept.
    const imported = importAll(
      'scripts',
      { name: ' a ', script: [1], steps: '' },
      { name: ' b ', script, steps: '' },
    );
    expect(await answer('ok')).toBe('A script with this name already exists.');
    expect(await imported).toBe(false);
    const scripts = new DittoscopeScriptsManager();
    expect(scripts.getScriptsNamesArray()).toEqual(['a', 'b']);
    expect(scripts.getScript('a')).toEqual(script);
  });

  it('counts a file as failed when there is no room for it', async () => {
    fullStorage();
    expect(await importAll('scripts', { name: 'a', script, steps: '' })).toBe(false);
  });

  it('takes over the scripts of older versions, and leaves what it can not read', () => {
    new DittoscopeScriptsManager().setScript('new', script);
    localStorage.setItem('__script__old', JSON.stringify(script));
    // A lone bracket can't be parsed, so this key has to survive the upgrade while `old` moves.
    localStorage.setItem('__script__broken', '[');
    new DittoscopeV24Upgrader().upgrade();
    expect(new DittoscopeScriptsManager().getScriptsNamesArray()).toEqual(['new', 'old']);
    expect(localStorage.getItem('__script__old')).toBeNull();
    expect(localStorage.getItem('__script__broken')).toBe('[');
  });
});

describe('the state manager', () => {
  const restart = vi.fn();
  // `restart` is shared by the tests of this block, so its calls are cleared before each;
  // otherwise the count of one test would run into the next.
  beforeEach(() => {
    restart.mockClear();
    vi.spyOn(COOL.getClass('Utilities'), 'restartApplication').mockImplementation(restart);
    QV.security ??= {} as any;
  });

  // Reads the user ids over a connection of its own, past the state manager.
  const stored = async () => {
    const request = indexedDB.open('vAzuZA');
    const database = await new Promise<IDBDatabase>((resolve) => {
      request.onsuccess = () => resolve(request.result);
    });
    const users = database.transaction('User').objectStore('User').getAll();
    await new Promise((resolve) => {
      users.onsuccess = resolve;
    });
    // Left open, this connection could block the deletion that `Restore` begins with.
    database.close();
    return users.result.map(({ id }: { id: number }) => id);
  };

  it('says when no state was stored', async () => {
    expect(await new StateManager().Backup('  ')).toBe(false);
    fullStorage();
    expect(await new StateManager().Backup('a')).toBe(false);
  });

  // Each case fails at another point: no text to parse, a text that parses to `null`, and a record
  // without `localStorage`. The `krpt` entry shows that nothing was touched.
  it.each(['missing', 'null', '{"data":{}}'])(
    'deletes nothing for a state that is none: %s',
    async (text) => {
      if (text !== 'missing') new StateManager().setBackup('a', text);
      localStorage.setItem('krpt', 'one');
      const states = new StateManager();
      states.setCurData('a');
      expect(await states.Restore()).toBe(false);
      expect(localStorage.getItem('krpt')).toBe('one');
      expect(restart).not.toHaveBeenCalled();
    },
  );

  it('imports a state as text or as a record', async () => {
    const state = { localStorage: {}, data: {} };
    const files = [
      { stateName: 'text', stateObj: JSON.stringify(state) },
      { stateName: 'record', stateObj: state },
    ];
    expect(await importAll('states', ...files)).toBe(true);
    const states = new StateManager();
    expect([states.getState('text'), states.getState('record')].map((text) => JSON.parse(text!))).toEqual([
      state,
      state,
    ]);
    // Neither file passes the validation: the first has a `null` state, the second is a bare
    // number.
    expect(await importAll('states', { stateName: 'none', stateObj: null }, 5)).toBe(false);
  });

  // Last, since the app gives up its database for it.
  it('brings back everything that was stored, and keeps scripts and states', async () => {
    localStorage.setItem('krpt', 'one');
    const before = await stored();
    expect(await new StateManager().Backup(' lab ')).toBe(true);
    // Changes made after the backup: a new script, a changed entry, an added entry and emptied
    // users. The restore must undo the last three and leave the script alone.
    new DittoscopeScriptsManager().setScript('later', script);
    localStorage.setItem('krpt', 'two');
    localStorage.setItem('other', 'x');
    await new Users().clear();

    const states = new StateManager();
    states.setCurData('lab');
    expect(await states.Restore()).toBe(true);
    // `other` wasn't in the backup, so it has to be gone, not merely left as it was.
    expect([localStorage.getItem('krpt'), localStorage.getItem('other')]).toEqual(['one', null]);
    expect(await stored()).toEqual(before);
    expect(new DittoscopeScriptsManager().getScriptCount()).toBe(1);
    expect(new StateManager().getStatesNamesArray()).toEqual(['lab']);
    expect(restart).toHaveBeenCalledOnce();
  });
});

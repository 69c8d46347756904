/*
 * Checks text look-up end to end: bundles are registered in the shared `strings`, then read back
 * through `getStrings`, which picks namespace and language pair, waits for late texts and fills in
 * dynamic ones. Each test starts from the same five bundles with German preferred, and the
 * expectations rely on en-US being the default pair. `reset()` empties only the collection:
 * `fetchTexts` and the dynamic texts outlive it, so a test that sets `fetchTexts` has to end with
 * it undefined.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { dynamicText, getStrings, Language, strings } from './index';

const en = { language: 'en', locale: 'US' };
const de = { language: 'de', locale: 'DE' };

beforeEach(() => {
  QV.Preferred = de;
  strings.reset();
  strings.addLanguageResources({
    ...en,
    namespace: 'CORE',
    localized: 'English',
    resources: { OK: 'OK', ONLY_EN: 'Help' },
    dates: { meridiem: ['AM', 'PM'], clearButton: 'Clear' },
  });
  strings.addLanguageResources({ ...en, namespace: 'ICONS', resources: { OK: 'check' } });
  strings.addLanguageResources({ ...de, namespace: 'CORE', resources: { OK: 'Gut', BLANK: ' ', EMPTY: '' } });
  strings.addLanguageResources({ ...de, namespace: 'STUDY', resources: { STUDY_TEXT: 'Studie' } });
  strings.addLanguageResources({ ...de, namespace: 'DIARY', resources: { OK: 'Weiter' } });
});

describe('the string registry', () => {
  // Namespaces are tried within the wanted pair before the default pair gets its turn. ONLY_EN
  // misses in STUDY and CORE of de-DE, then in STUDY of en-US, and is found in CORE there. ICONS
  // is searched alone, so OK gives "check" although the German CORE has "Gut".
  it.each([
    ["the namespace's own text wins", 'OK', { namespace: 'DIARY' }, 'Weiter'],
    ['then the study, then the core', 'STUDY_TEXT', { namespace: 'DIARY' }, 'Studie'],
    ['then the default pair', 'ONLY_EN', {}, 'Help'],
    ['another pair can be named', 'OK', en, 'OK'],
    ['an icon is never replaced by a word', 'OK', { namespace: 'ICONS' }, 'check'],
    ['a blank is a text', 'BLANK', {}, ' '],
    ['an empty text is a text', 'EMPTY', {}, ''],
    ['a key found nowhere is framed', 'UNDEFINED-UNDEFINED', {}, '{{ UNDEFINED-UNDEFINED }}'],
    ['inherited names are no texts', 'constructor', {}, '{{ constructor }}'],
  ])('%s', async (_name, key, options, expected) => {
    expect(await getStrings(key, null, options)).toBe(expected);
  });

  it('answers in the shape of the request, to the callback too', async () => {
    const callback = vi.fn();
    const texts = await getStrings({ ok: 'OK', diary: { namespace: 'DIARY', key: 'OK' } }, callback);
    expect(texts).toEqual({ ok: 'Gut', diary: 'Weiter' });
    expect(callback).toHaveBeenCalledWith(texts);
    expect(await getStrings(['OK', 'BLANK'])).toEqual(['Gut', ' ']);
  });

  // Both bundles are given the same object. Registering has to merge into a new table, since
  // writing "hallo" into the shared one would change the English text too.
  it('keeps languages apart that were registered with one table of texts', async () => {
    const resources = { GREETING: 'hello' };
    for (const pair of [en, de]) strings.addLanguageResources({ ...pair, namespace: 'SHARED', resources });
    strings.addLanguageResources({ ...de, namespace: 'SHARED', resources: { GREETING: 'hallo' } });
    expect(await getStrings('GREETING', null, { ...en, namespace: 'SHARED' })).toBe('hello');
  });

  it('joins bundles of one namespace and pair', () => {
    const before = strings.length;
    strings.addLanguageResources({
      ...de,
      namespace: 'CORE',
      localized: 'Deutsch',
      resources: { NEW: 'neu' },
    });
    expect(strings.length).toBe(before);
    const bundle = strings.findWhere({ namespace: 'CORE', ...de });
    expect(bundle.get('resources')).toMatchObject({ OK: 'Gut', NEW: 'neu' });
    // An empty object as wanted value matches any bundle that has the attribute, here the English
    // and the German CORE.
    expect(strings.match({ namespace: 'CORE', localized: {} })).toHaveLength(2);
  });

  it('takes a bundle without namespace and pair, and a run-time copy', async () => {
    strings.addLanguageResources({ resources: { LOOSE: 'x' } });
    expect(await getStrings('LOOSE')).toBe('x');
    const copy = strings.findWhere({ namespace: 'CORE', ...de }).clone();
    // The id has to change along with the locale; under the old id the collection would take the
    // copy for the bundle it already holds and not grow.
    copy.set({ locale: 'BE', id: 'de BE CORE' });
    // Writes straight into the copy's table, which is a deep clone, so the original still says
    // "Gut" below.
    copy.get('resources').OK = 'anders';
    const before = strings.length;
    strings.add(copy);
    expect(strings.length).toBe(before + 1);
    expect(strings.findWhere({ ...de, namespace: 'CORE' }).get('resources').OK).toBe('Gut');
    expect(copy).toBeInstanceOf(Language);
  });

  it('lets the default pair stand in for missing date fields', () => {
    strings.addLanguageResources({
      ...en,
      namespace: 'STUDY',
      dateConfigs: { dateTimeFormat: 'x', calStartDay: 0 },
    });
    strings.addLanguageResources({ ...de, namespace: 'STUDY', dateConfigs: { dateFormat: '%d.%m.%Y' } });
    // The German bundle lacks `calStartDay`, so the default pair's 0 fills in, while its
    // `dateTimeFormat` "x" is held back.
    expect(strings.dates({ dateConfigs: {} })).toEqual({ calStartDay: 0, dateFormat: '%d.%m.%Y' });
    expect(strings.dates({ dates: {} }).meridiem).toEqual(['AM', 'PM']);
  });
});

describe('texts that come after the start', () => {
  let there: boolean;
  beforeEach(() => {
    there = false;
    const late = { language: 'fr', locale: 'FR', namespace: 'CORE', localized: 'Français' };
    // A property defined this way is not enumerable, so spreading `late` neither runs the getter
    // nor copies it. Registration still notices the table through `in` and reads it on demand.
    // Until `there` is true the merged table is undefined as a whole, so MORE is missing as well,
    // although its own record is complete.
    Object.defineProperty(late, 'resources', { get: () => (there ? { OK: 'Bien' } : undefined) });
    strings.addLanguageResources(late);
    strings.addLanguageResources({ ...late, resources: { MORE: 'Plus' } });
    QV.Preferred = { language: 'fr', locale: 'FR' };
  });

  it('are waited for by whoever shows them, and reach a copy that was made before', async () => {
    // The copy is made while the table is still unread, so it takes over the pending read instead
    // of a value and finds the texts once they are there.
    const copy = strings.bundle('CORE', QV.Preferred)!.clone();
    copy.set({ locale: 'BE', id: 'fr BE CORE' });
    strings.add(copy);
    strings.fetchTexts = async () => {
      there = true;
    };
    expect(await getStrings(['OK', 'MORE'])).toEqual(['Bien', 'Plus']);
    expect(await getStrings(['OK', 'MORE'], null, { locale: 'BE' })).toEqual(['Bien', 'Plus']);
    expect(strings.fetchTexts).toBeUndefined();
  });

  it('leave a table alone that has taken their place meanwhile', async () => {
    const bundle = strings.bundle('CORE', QV.Preferred)!;
    // Replaces the pending read by a plain table. The later registration merges with that one, so
    // neither "Bien" nor "Plus" comes back even though the getter would now deliver.
    bundle.set({ resources: { OK: 'Oui' }, dates: undefined });
    there = true;
    strings.addLanguageResources({
      language: 'fr',
      locale: 'FR',
      namespace: 'CORE',
      resources: { MORE: '+' },
    });
    expect(bundle.get('resources')).toEqual({ OK: 'Oui', MORE: '+' });
  });

  // A failed fetch leaves `fetchTexts` in place, which is why the second request tries again; the
  // success then clears it.
  it('show in the default language while they are not to be had, and are asked for again', async () => {
    strings.fetchTexts = vi
      .fn()
      .mockRejectedValueOnce(new Error('away'))
      .mockImplementation(async () => {
        there = true;
      });
    expect(await getStrings('OK')).toBe('OK');
    expect(await getStrings('OK')).toBe('Bien');
  });
});

describe('dynamic texts', () => {
  it('are filled in when shown; a failing one shows as nothing', async () => {
    // "$&" has a special meaning in a replacement string, so it comes out unchanged only because
    // the filling uses a replacer function.
    dynamicText.add([
      { id: 'later', evaluate: () => Promise.resolve('$& 5') },
      {
        id: 'fails',
        evaluate: () => {
          throw new Error('no subject');
        },
      },
    ]);
    strings.addLanguageResources({
      ...de,
      namespace: 'CORE',
      resources: { D: '<i title="{{{later}}}">{{{ later }}}{{{ fails }}}{{{ unknown }}}</i>{{ stays }}' },
    });
    expect(await getStrings('D')).toBe('<i title="$& 5">$& 5</i>{{ stays }}');
  });

  it('show their screenshot value in screenshot mode', async () => {
    dynamicText.add({ id: 'shot', evaluate: () => 'real', screenshots: { values: ['example'] } });
    // Any non-empty string turns the mode on, even "false"; only removing the item, or emptying
    // it, turns it off.
    localStorage.setItem('screenshot', 'false');
    expect(await dynamicText.valueOf('shot')).toBe('example');
    localStorage.removeItem('screenshot');
    expect(await dynamicText.valueOf('shot')).toBe('real');
  });
});

it('waits once for texts that do not come, and has them when they do', async () => {
  // Has to come before the first request, so that the ten-second limit runs on the fake clock.
  vi.useFakeTimers();
  let arrive!: () => void;
  strings.fetchTexts = () =>
    new Promise((resolve) => {
      arrive = resolve;
    });
  // The default pair is answered without a fetch; only the German request after it starts one and
  // waits out the limit.
  const first = getStrings('OK', null, en).then(() => getStrings('OK', null, de));
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await first).toBe('Gut');
  // The clock stands still here, so this resolves only because an overdue fetch keeps nobody else
  // waiting.
  expect(await getStrings('OK', null, de)).toBe('Gut');
  // Settles the pending fetch, which also takes back the overdue mark in the shared registry.
  arrive();
  vi.useRealTimers();
  strings.fetchTexts = undefined;
});

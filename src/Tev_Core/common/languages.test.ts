/*
 * Runs the rules for loading languages and for side loading through the triggers that start them,
 * against the study's own language rows. Each test begins with core texts for en-US and fr-FR
 * only, so whatever else appears was copied by the rules or read from a file. The second group
 * imitates the device's file system and watches the notices shown to the user.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import '@/coreSettings';
import { NotifyView } from '@/core/messages';
import { Ruvex } from '@/core/rules';
import { strings } from '@/core/text';
import languages from '@/trial/common_study/study-design/languages';
import './actions/loadStrings';
import './expressions/modes';
import loading from './rules/languageLoading';
import sideLoading from './rules/sideLoading';

// Added once for the whole file, since the rules stay registered between tests.
for (const rule of [...loading.rules, ...sideLoading.rules]) Ruvex.rules.add(rule);
Ruvex.expression('isWrapped', () => true);
Ruvex.action('defaultAction', () => {});

const core = (language: string, locale: string) => strings.findWhere({ namespace: 'CORE', language, locale });
const texts = (language: string, locale: string, localized: string) =>
  strings.addLanguageResources({
    namespace: 'CORE',
    language,
    locale,
    localized,
    resources: { OK: localized },
  });

beforeEach(() => {
  localStorage.clear();
  strings.reset();
  QV.Preferred = { language: 'en', locale: 'US' };
  QV.StudyDesign = structuredCloneOf(languages);
  texts('en', 'US', 'English (US)');
  texts('fr', 'FR', 'Français (France)');
  strings.addLanguageResources({
    namespace: 'STUDY',
    language: 'en',
    locale: 'US',
    resources: { 'EN-US': 'English (United States)' },
    dateConfigs: { headerFormat: '%A', timeFormat: 24 },
  });
});

/** Side loading changes the rows, so each test has its own. */
function structuredCloneOf({ languageConfig }: typeof languages): any {
  // Clones just the rows, so changes to active or displayLocales in one test can't reach the next.
  // The rest of the language configuration is left out.
  return { languageConfig: { languages: structuredClone(languageConfig.languages) } };
}

describe('at start-up', () => {
  it('active languages without texts of their own get copies, and all get the study formats', async () => {
    await Ruvex.trigger('APPLICATION:Loaded');
    // The second run must change nothing more. If it copied again from a copy, a name could end in
    // [fr-BE] twice.
    await Ruvex.trigger('APPLICATION:Loaded');
    expect(core('fr', 'BE').attributes).toMatchObject({
      id: 'fr BE CORE',
      localized: 'Français (France) [fr-BE]',
    });
    expect(core('fr', 'BE').get('resources')).toEqual({ OK: 'Français (France)' });
    expect(core('en', 'CA').get('localized')).toBe('English (US) [en-CA]');
    expect(core('en', 'US').get('localized')).toBe('English (United States)');
    // This language gets no copy here, whereas the tests below find it once the device holds its
    // file.
    expect(core('fr', 'CH')).toBeUndefined();
    const formats = (language: string, locale: string) =>
      strings.findWhere({ namespace: 'STUDY', language, locale }).get('dateConfigs');
    // The time format changes from 24 to 12 while the header format stays, so the study's formats
    // are merged into those already there and don't replace them all.
    expect(formats('en', 'US')).toMatchObject({ headerFormat: '%A', timeFormat: 12, timeOutput: '%l:%M %p' });
    expect(formats('fr', 'BE')).toMatchObject({ timeFormat: 24, dateFormat: '%d-%b-%Y' });
  });
});

describe("on a training device with the language's files", () => {
  // Keeps the dialog from opening and records its calls for the check on notices.
  const notice = vi.spyOn(NotifyView.prototype, 'show').mockResolvedValue();

  /** A file without text is one that the device lists and never hands over. */
  function provide(files: Record<string, string | undefined>): void {
    const entries = Object.entries(files).map(([name, text]) => ({
      isFile: true,
      name,
      fullPath: `/storage/Download/nls/${name}`,
      // Without text the callback is never called, so whoever reads the file waits until a time
      // limit of its own.
      file: (found: (file: object) => void) => text && found({ text: async () => text }),
    }));
    const folder = {
      // Each call hands over the full list, so a reader that called on until the list was empty
      // would never finish.
      createReader: () => ({ readEntries: (found: (list: object[]) => void) => found(entries) }),
    };
    Object.assign(globalThis, {
      cordova: { file: { externalRootDirectory: 'file:///storage/' } },
      // Only the nls folder under Download is found; any other address takes the failure path.
      resolveLocalFileSystemURL: (url: string, found: (entry: object) => void, failed: () => void) =>
        url === 'file:///storage/Download/nls' ? found(folder) : failed(),
    });
    QV.Wrapper.isIOS = () => false;
    localStorage.setItem('trainer', 'true');
  }

  it('offers the language and takes in its texts without their scripts', async () => {
    // The braces within the class attribute must survive the cleaning that removes the onerror
    // handler from the image beside it.
    const bold = '<b class="{{{ look }}}">Oui</b>';
    provide({
      'broken.json': 'null',
      'skipped.JSON': '{}',
      'fr.json': JSON.stringify({
        namespace: 'CORE',
        language: 'fr',
        locale: 'CH',
        resources: { OK: `${bold}<img src="x" onerror="alert(1)">`, PLAIN: 'a & b' },
      }),
    });
    await Ruvex.trigger('APPLICATION:Loaded');
    const row = QV.StudyDesign.languageConfig.languages.find(({ id }) => id === 'fr-CH');
    expect(row).toMatchObject({ active: true, subjectFacing: true, displayLocales: ['CH', 'US'] });
    await Ruvex.trigger('LOGIN:Rendered');
    // Polls, because the texts may be taken in after the trigger has resolved.
    await vi.waitFor(() => expect(core('fr', 'CH').get('resources')).toHaveProperty('PLAIN', 'a & b'));
    expect(core('fr', 'CH').get('resources').OK).toBe(`${bold}<img src="x">`);
    // The file brings no name of its own, so the name is built from that of fr-FR.
    expect(core('fr', 'CH').get('localized')).toBe('Français (France) [fr-CH]');
    // Exactly one notice: the file holding null is reported, while the one ending in upper-case
    // JSON is passed over silently.
    expect(notice.mock.calls).toEqual([
      [
        {
          header: '',
          body: 'nls/broken.json is improperly formatted JSON and will not be added',
          ok: 'OK',
          type: 'error',
        },
      ],
    ]);
  });

  it('starts without the files that the device never hands over', async () => {
    vi.useFakeTimers();
    provide({
      'first.json': undefined,
      'second.json': undefined,
      'fr.json': JSON.stringify({ namespace: 'CORE', language: 'fr', locale: 'CH' }),
    });
    // Not awaited yet: the timers are faked, so a time limit can only pass once the clock is
    // advanced below. Awaiting here would block the test.
    const start = Ruvex.trigger('APPLICATION:Loaded');
    // Three seconds must be enough for both silent files together, and the good file listed after
    // them must still count.
    await vi.advanceTimersByTimeAsync(3000);
    await start;
    vi.useRealTimers();
    expect(core('fr', 'CH')).toBeDefined();
  });
});

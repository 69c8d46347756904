/*
 * Tests how the build finds, orders and parses the language bundles, and what the app's string
 * store then makes of them. The first group works on throwaway project folders in the temporary
 * directory. The second reads the real bundles below the current directory, so the tests have to
 * be started from the project's root. Folders, store and preferred language are put back after the
 * tests that use them.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, describe, expect, it } from 'vitest';
import { QV } from '@/application';
import { getStrings, strings } from '@/core/text';
import { bundleFiles, parseBundle, readBundles } from './languageBundles';

const roots: string[] = [];

function project(files: string[]): string {
  const root = mkdtempSync(join(tmpdir(), 'bundles-'));
  roots.push(root);
  // Three runs: CORE.notice stands in the second and CORE in the third, so de-DE's CORE follows
  // even en-US's CORE.notice.
  const order = [['reference'], ['Form', 'CORE.notice'], ['CORE', 'ICONS']];
  const contents = { 'resources/bundleOrder.json': JSON.stringify(order) };
  for (const [file, text] of Object.entries({
    ...Object.fromEntries(files.map((file) => [file, '{}'])),
    ...contents,
  })) {
    mkdirSync(dirname(join(root, file)), { recursive: true });
    writeFileSync(join(root, file), text);
  }
  return root;
}

afterEach(() => {
  // Taking the paths out of the list while deleting keeps the next round from removing a folder
  // twice, which rmSync would answer with an error.
  for (const root of roots.splice(0)) rmSync(root, { recursive: true });
});

describe('reading the bundle files', () => {
  it('takes shared bundles run by run and pair by pair, then the modules by character code', () => {
    // Plain character order governs the modules: "STUDY" precedes "diaries" because capitals come
    // first, and "en-US" precedes "en_CA" because a hyphen comes before an underscore.
    const inOrder = [
      'resources/nls/studyStrings.reference.json',
      'resources/nls/de-DE/studyStrings.CORE.notice.de_DE.json',
      'resources/nls/en-US/studyStrings.Form.en_US.json',
      'resources/nls/en-US/studyStrings.CORE.notice.en_US.json',
      'resources/nls/de-DE/studyStrings.CORE.de_DE.json',
      'resources/nls/en-US/studyStrings.CORE.en_US.json',
      'resources/nls/en-US/studyStrings.ICONS.en_US.json',
      'src/trial/STUDY/nls/de_DE/studyStrings.A.de_DE.json',
      'src/trial/STUDY/nls/de_DE/studyStrings.AModified.de_DE.json',
      'src/trial/STUDY/nls/en-US/studyStrings.A.en_US.json',
      'src/trial/STUDY/nls/en_CA/studyStrings.A.en_CA.json',
      'src/trial/diaries/nls/en-US/studyStrings.A.en_US.json',
    ];
    expect(bundleFiles(project([...inOrder].reverse()))).toEqual(inOrder);
  });

  it('refuses a shared bundle that has no place in the order, and names a file that is broken', () => {
    const forgotten = project(['src/none.json', 'resources/nls/en-US/studyStrings.New.en_US.json']);
    expect(() => bundleFiles(forgotten)).toThrow('studyStrings.New.en_US.json');
    const broken = project(['src/a/nls/studyStrings.A.en_US.json']);
    // Replaces the valid "{}" with JSON that breaks off. The parser sees only text, so the path in
    // the message has to come from readBundles.
    writeFileSync(join(broken, 'src/a/nls/studyStrings.A.en_US.json'), '{"resources": {');
    expect(() => readBundles(broken)).toThrow('studyStrings.A.en_US.json');
  });

  it('passes over comments and a trailing comma, but leaves texts that look like them', () => {
    const text =
      '// checked\n/* by hand */\n{"resources": {"//": "see http://x, }", "A": "say \\"no, ]\\" // now", // last\n},}\n';
    expect(parseBundle(text)).toEqual({ resources: { '//': 'see http://x, }', A: 'say "no, ]" // now' } });
  });
});

describe('the built module', () => {
  afterEach(() => {
    // The store is shared by the whole module, so bundles added in one test would otherwise still
    // be there in the next.
    strings.reset();
    QV.Preferred = { language: 'en', locale: 'US' };
  });

  it("joins the pair's bundles, and shows English where a language has no text of its own", async () => {
    for (const bundle of readBundles('.')) strings.addLanguageResources(bundle);
    QV.Preferred = { language: 'de', locale: 'DE' };
    expect(
      await getStrings(['PRTDIARY150_decimal_char', 'PRTDIARY010_q1_W0_A1'], null, { namespace: 'PRTDIARY' }),
    ).toEqual([',', 'Leicht']);
    // The preferred language is still German here, so an English answer shows the fallback at
    // work.
    expect(await getStrings('RATER_TRAINING', null, { namespace: 'Rater_Training' })).toBe('Training Video');
    expect(strings.bundle('CORE', { language: 'en', locale: 'US' })?.get('resources')).toMatchObject({
      1: expect.stringContaining('Corvane'),
      NEXT: 'Next',
    });
  });
});

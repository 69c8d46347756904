import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, describe, expect, it } from 'vitest';
import { QV } from '@/application';
import { getStrings, strings } from '@/core/text';
import { bundleFiles, parseBundle, readBundles, registrationScript } from './languageBundles';
import { standInBundles } from './standInBundles';

const roots: string[] = [];

function project(files: string[]): string {
  const root = mkdtempSync(join(tmpdir(), 'bundles-'));
  roots.push(root);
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
  for (const root of roots.splice(0)) rmSync(root, { recursive: true });
});

describe('reading the bundle files', () => {
  it('takes shared bundles run by run and pair by pair, then the modules by character code', () => {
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
    writeFileSync(join(broken, 'src/a/nls/studyStrings.A.en_US.json'), '{"resources": {');
    expect(() => readBundles(broken)).toThrow('studyStrings.A.en_US.json');
  });

  it('passes over comments and a trailing comma, but leaves texts that look like them', () => {
    const text =
      '// checked\n/* by hand */\n{"resources": {"//": "see http://x, }", "A": "say \\"no, ]\\" // now", // last\n},}\n';
    expect(parseBundle(text)).toEqual({ resources: { '//': 'see http://x, }', A: 'say "no, ]" // now' } });
  });
});

function register(script: string): void {
  new Function('strings', script.replace(/^import.*/, ''))(strings);
}

describe('the registration script', () => {
  afterEach(() => {
    strings.reset();
    QV.Preferred = { language: 'en', locale: 'US' };
  });

  it('hands on every text exactly', async () => {
    const A = '\' " \\ \\n ` \n \u2028 年 </script> ';
    register(registrationScript([{ namespace: 'CORE', language: 'en', locale: 'US', resources: { A } }]));
    expect(await getStrings('A')).toBe(A);
  });

  it("joins the pair's bundles, and shows English where a language has none yet", async () => {
    register(registrationScript(readBundles('.')));
    QV.Preferred = { language: 'de', locale: 'DE' };
    expect(
      await getStrings(['PRTDIARY150_decimal_char', 'DISPLAY_NAME'], null, { namespace: 'PRTDIARY' }),
    ).toEqual(['.', 'Participant Diary']);
    expect(await getStrings('RATER_TRAINING', null, { namespace: 'Rater_Training' })).toBe('Training Video');
    expect(strings.bundle('CORE', { language: 'en', locale: 'US' })?.get('resources')).toMatchObject({
      1: expect.stringContaining('Corvane'),
      NEXT: 'Next',
    });
  });
});

const dynamicTexts = new Set(
  `appHeader currentDate clinicalTrial studyAlias getSiteCodeForSubject getParticipantCodeForSubject
  getParticipantCode getActiveUserName selectedTimeZone timeZoneChangeRestartCountdown questionnaireTitle
  showPatientInitials getVisitName startDate endDate imageFolder dt_ENTDATEREV dt_ENTVALREV`.split(/\s+/),
);

const unclosed = new Set(['br', 'hr']);

/** The first thing wrong with a text's markup. */
function fault(text: string): string | undefined {
  const open: string[] = [];
  for (const [tag, end, name] of text.matchAll(/<(\/?)([a-z]+)[^<>]*>/g)) {
    if (unclosed.has(name)) continue;
    if (!end) open.push(name);
    else if (open.pop() !== name) return tag;
  }
  if (open.length) return `<${open.pop()}>`;
  const ids = [...text.matchAll(/\{+\s*(.*?)\s*\}+/g)];
  return ids.find(([whole, id]) => !/^\{{3}[^{].*[^}]\}{3}$/.test(whole) || !isKnown(id))?.[0];
}

const isKnown = (id: string): boolean => dynamicTexts.has(id) || id.startsWith('Tev_Automation_');

describe('the bundles of this app', () => {
  const bundles = readBundles('.');

  it('have texts with whole markup that name known dynamic texts only', () => {
    const faults = bundles.flatMap(({ namespace, language, locale, resources = {} }) =>
      Object.entries(resources).flatMap(([key, text]) => {
        const found = typeof text === 'string' ? fault(text) : 'no text';
        return found ? [`${namespace} ${language}-${locale} ${key}: ${found}`] : [];
      }),
    );
    expect(faults).toEqual([]);
  });

  it('belong to a namespace and a pair, but for the first, and bring texts, labels or formats', () => {
    for (const { namespace, language, locale, direction, resources, dateConfigs } of bundles.slice(1)) {
      expect([namespace, `${language}-${locale}`, direction]).toEqual([
        expect.stringMatching(/./),
        expect.stringMatching(/^[a-z]{2}-[A-Z]{2}$/),
        expect.stringMatching(/^(ltr|rtl)$/),
      ]);
      expect(resources ?? dateConfigs).toBeDefined();
    }
  });

  it('call a button in the training texts what its label says', () => {
    for (const { resources = {}, ...pair } of bundles) {
      const core = bundles.find(
        ({ namespace, language, locale, dates }) =>
          namespace === 'CORE' && dates && language === pair.language && locale === pair.locale,
      );
      if (!core?.resources || !resources.HHTrainingModule_190_q1_TEXT) continue;
      expect(resources.HHTrainingModule_010_q1_TEXT).toContain(core.resources.NEXT);
      expect(resources.HHTrainingModule_190_q1_TEXT).toContain(core.resources.BACK);
      expect(resources.NO_LOOP_ENTRY_POP_UP_TEXT).toContain(resources.ADD_BUTTON_TEXT);
    }
  });

  it('have stand-ins of a real size, each under a pair of its own', () => {
    const made = standInBundles(bundles, 90);
    expect(new Set(made.map(({ language, locale }) => `${language}-${locale}`)).size).toBe(90);
    for (const bundle of made) expect(Buffer.byteLength(JSON.stringify(bundle))).toBeGreaterThan(35_000);
    expect(made.flatMap(({ resources = {} }) => Object.values(resources).filter(fault))).toEqual([]);
  });
});

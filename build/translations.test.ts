/*
 * Checks the project's own language bundles as data: their markup, the dynamic texts they name,
 * their namespaces and pairs, and how each translation compares with English. The bundles are read
 * once, while the module loads, and merged by namespace and pair for the tests that look texts up.
 * Most tests collect their findings in a list and expect it to be empty, so that one run shows
 * every faulty text with its place.
 */
import { describe, expect, it } from 'vitest';
import studyLanguages from '../src/trial/common_study/study-design/languages';
import { readBundles } from './languageBundles';

const bundles = readBundles('.');

/**
 * Names that may stand between triple braces. A text with any other name fails, unless isKnown
 * accepts its prefix, so a new dynamic text has to be entered here.
 */
const dynamicTexts = new Set(
  `appHeader currentDate clinicalTrial studyAlias getSiteCodeForSubject getParticipantCodeForSubject
  getParticipantCode getActiveUserName selectedTimeZone timeZoneChangeRestartCountdown questionnaireTitle
  showPatientInitials getVisitName startDate endDate imageFolder dt_ENTDATEREV dt_ENTVALREV
  vortiqDeviceName VortiqDeviceName vortiqSerialNumber VortiqSerialNumber rangeStart rangeEnd`.split(/\s+/),
);

const unclosed = new Set(['br', 'hr']);

/** The first thing wrong with a text's markup. */
function fault(text: string): string | undefined {
  // A stack of the tags still open. In "<b><i>x</b>" the closing tag takes "i" off it instead of
  // "b", so "</b>" is returned as the fault.
  const open: string[] = [];
  for (const [tag, end, name] of text.matchAll(/<(\/?)([a-z]+)[^<>]*>/g)) {
    // These have no closing tag and would stay on the stack for good.
    if (unclosed.has(name)) continue;
    if (!end) open.push(name);
    else if (open.pop() !== name) return tag;
  }
  if (open.length) return `<${open.pop()}>`;
  // Looks for braces in any number, so that "{{getVisitName}}" is found too and then reported for
  // having two instead of three.
  const ids = [...text.matchAll(/\{+\s*(.*?)\s*\}+/g)];
  return ids.find(([whole, id]) => !/^\{{3}[^{].*[^}]\}{3}$/.test(whole) || !isKnown(id))?.[0];
}

const isKnown = (id: string): boolean => dynamicTexts.has(id) || id.startsWith('Tev_Automation_');

/** All texts of a namespace and pair, under both. */
const texts = new Map<string, Record<string, string>>();
for (const { namespace, language, locale, resources } of bundles) {
  const name = `${namespace} ${language}-${locale}`;
  // Several bundles can share a namespace and pair. Where they share a key as well, the one
  // registered later wins.
  if (resources) texts.set(name, { ...texts.get(name), ...resources });
}

/** Names of languages and zones, and what a screen takes from elsewhere or this app doesn't show. */
const mayLack = new RegExp(
  `^(CORE ([A-Z]{2}-[A-Z]{2}|TIME_ZONE_(ASIA|EUROPE)_.*|HELP_TEXT|RESET_BTN_TEXT|CHECK_CONNECTION_TEXT
  |CONNECT_(SUCCESS|FAIL)|INSTALL_FAILED|NO_INTERNET_CONNECTION|PLUGIN_MISSING|PATIENT_ACCESS)
  |ICONS ADD|HHTrainingModule OK)$`.replace(/\s+(?=\|)/g, ''),
);

/** Settled texts that name the signer, or the seconds, in their own way. */
const ownWording = /PATIENT_REPORT_AFF|^lg-UG RESTART_NOTIFICATION_MSG/;

/**
 * Sorted, because a translation may put the names in another order: "{{{startDate}}} to
 * {{{endDate}}}" gives "endDate,startDate". Repeated names stay, so their number has to agree too.
 */
const idsOf = (text: string): string => (text.match(/[\w.-]+(?=\s*\}{3})/g) ?? []).sort().join();
const digitsOf = (text: string): string => text.replace(/\D/g, '');

/**
 * Gives the first difference from the English text, or undefined if there is none. The missing
 * text has to be ruled out first, since the later steps call string methods on it. A blank text
 * passes where English is blank as well.
 */
function difference(key: string, english: string, own?: string): string | undefined {
  if (own === undefined) return 'missing';
  if (english.trim() && !own.trim()) return 'empty';
  if (idsOf(english) !== idsOf(own)) return `names "${idsOf(own)}"`;
  // Some countries' numbers have a second stage.
  const isNumber = key.startsWith('SUPPORT_NUMBER_');
  // Only digits count, so spacing and punctuation may differ. With "555 0100" in English,
  // "555-0100, then 2" passes, as 55501002 begins with 5550100.
  return isNumber && !digitsOf(own).startsWith(digitsOf(english)) ? 'another number' : undefined;
}

describe('the bundles of this app', () => {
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
      // A missing language or locale turns into the word "undefined" in the joined pair and so
      // fails the pattern.
      expect([namespace, `${language}-${locale}`, direction]).toEqual([
        expect.stringMatching(/./),
        expect.stringMatching(/^[a-z]{2}-[A-Z]{2}$/),
        expect.stringMatching(/^(ltr|rtl)$/),
      ]);
      expect(resources ?? dateConfigs).toBeDefined();
    }
  });

  it("hold the texts of each of the study's languages, or of the one that it takes them from", () => {
    // A language with mappedFrom needs no CORE texts of its own, only those of the pair it points
    // to.
    const lacking = studyLanguages.languageConfig.languages
      .map(({ id, mappedFrom }) => mappedFrom || id)
      .filter((pair) => !texts.has(`CORE ${pair}`));
    expect(lacking).toEqual([]);
  });

  it('call a button in the training texts what its label says', () => {
    for (const { resources = {}, ...pair } of bundles) {
      // More than one bundle can belong to CORE and the same pair; the one that also has dates is
      // taken for the button labels.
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

  it('have a text where English has one, with the same dynamic texts and telephone numbers', () => {
    // English itself is among the entries and agrees with itself. A key on the mayLack list is
    // excused only while it is absent: once a translation has it, it is compared like the rest.
    // Findings begin with the pair, as in "de-DE NEXT: missing", and ownWording is matched against
    // that beginning.
    const faults = [...texts.entries()].flatMap(([name, own]) => {
      const [namespace, pair] = name.split(' ');
      const english = texts.get(`${namespace} en-US`);
      if (!english) return [];
      return Object.entries(english)
        .filter(([key]) => key in own || !mayLack.test(`${namespace} ${key}`))
        .map(([key, text]) => [`${pair} ${key}`, difference(key, text, own[key])])
        .filter(([place, fault]) => fault && !ownWording.test(place!))
        .map((found) => found.join(': '));
    });
    expect(faults).toEqual([]);
  });
});

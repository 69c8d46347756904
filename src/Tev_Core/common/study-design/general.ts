/*
 * Supplies general settings of the study design, such as login limits, phases, protocols and site
 * languages. The siteLanguages table is turned into full language ids when the module loads: ZA
 * with 'af xh' becomes en-US, af-ZA and xh-ZA. In the compact list a row yields one language,
 * since Object.fromEntries reads just the first two words, so countries with several have entries
 * of their own.
 */
import { ObjectRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';

/** The languages offered beside en-US, by the country of the site. */
const siteLanguages: Record<string, string> = {
  ZA: 'af xh',
  IN: 'ta pa kn hi gu bn',
  ...Object.fromEntries(
    `US es, CN zh, SP sr, ZU zu, EG ar, BY be, BG bg, BA bs, CZ cs, DK da, AT de, DE de, GR el, GB en, ES es,
    PY es, EE et, FI fi, CA fr, FR fr, IL he, HR hr, HU hu, IT it, JP ja, GE ka, KR ko, LT lt, LV lv, MY ms,
    NO nb, BE nl, NL nl, PL pl, BR pt, PT pt, RO ro, RU ru, SK sk, AL sq, RS sr, SE sv, PH tl, TR tr, UA uk,
    VN vi, TW zh`
      .split(',')
      .map((row) => row.trim().split(' ')),
  ),
};

/**
 * The generated protocolList runs from 1, Protocol1, to 10, Protocol10. terminationPhase repeats
 * the value of TERMINATION in studyPhase, so the two have to change together.
 */
export default {
  Tev_CoreVersion: '281.10.0',
  useAcccessCodesFor1dot10: true,
  defaultLanguage: 'en',
  defaultLocale: 'US',
  maxUnlockAttempts: 3,
  /** minutes */
  unlockCodeLockoutTime: 5,
  maxLoginAttempts: 3,
  lockoutTime: 5,
  /** minutes by which the clocks of device and server may differ */
  userSyncTimeStampThreshold: 20,
  lastDiarySyncUnscheduledSUList: null,
  protocolBuild: 'TestStudy',
  clientName: 'Corvane',
  studyProtocol: {
    defaultProtocol: 1,
    protocolList: Object.fromEntries(Array.from({ length: 10 }, (_, i) => [i + 1, `Protocol${i + 1}`])),
  },
  studyPhase: ObjectRef({ SCREENING: 10, RANDOMIZATION: 20, TREATMENT: 30, FOLLOWUP: 40, TERMINATION: 999 }),
  terminationPhase: 999,
  validInputCharacters: 'a-zA-Z0-9\\s\\.-',
  supportedBrowsers: [
    { name: 'Chrome', version: '*' },
    { name: 'Edge', version: '*' },
  ],
  sitelanguagelist: ObjectRef({
    default: ['en-US'],
    ...Object.fromEntries(
      Object.entries(siteLanguages).map(([country, languages]) => [
        country,
        ['en-US', ...languages.split(' ').map((language) => `${language}-${country}`)],
      ]),
    ),
  }),
} satisfies StudyDesignFragment;

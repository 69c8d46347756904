/*
 * Builds the study's language table from compact lists of ids. Languages with their own texts and
 * those that borrow another's both pass through one row builder, which sets the usual values and
 * then lays the exceptions over them. Being listed and being active are separate: a row exists for
 * each listed id, and the active set decides its flag.
 */
import { ArrayRef } from '@/core/registry';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import type { DateFormats, LanguageRow } from '@/core/text/types';

const dmy_24Hr: Partial<DateFormats> = {
  dateFormat: '%d-%b-%Y',
  timeOutput: '%k:%M',
  timeFormat: 24,
  shortDateFormat: '%d-%b-%Y',
};
/**
 * Half past two in the afternoon is 14:30 in the 24-hour form and 2:30 PM in this one.
 */
const dmy_12Hr: Partial<DateFormats> = { ...dmy_24Hr, timeOutput: '%l:%M %p', timeFormat: 12 };
const ymd_24Hr: Partial<DateFormats> = { ...dmy_24Hr, dateFormat: '%Y-%m-%d', shortDateFormat: '%Y-%m-%d' };

/**
 * Without the trim, the line break that opens a multi-line list would yield an empty first id.
 */
const list = (pairs: string) => pairs.trim().split(/\s+/);

const withTextsOfTheirOwn = list(`
  en-US ja-JP af-ZA sq-AL ar-EG as-IN be-BY bn-IN bs-BA bg-BG ca-ES ce-PH zh-CN zh-TW ht-HT hr-HR cs-CZ
  da-GH da-DK dh-KE nl-BE nl-NL en-GB et-EE ee-GH fi-FI fr-CA fr-FR ka-GE de-AT de-DE el-GR gu-IN he-IL
  hi-PH hi-IN hu-HU it-IT te-UG ad-UG kn-IN ko-KR lv-LV lt-LT lg-UG mk-MK ms-MY ml-IN mr-IN nb-NO or-IN
  pl-PL pt-BR pt-PT pa-IN ro-RO ru-RU sr-SP sr-RS st-ZA tn-ZA sk-SK sl-SI es-ES es-US es-PY sw-KE sv-SE
  tl-PH ta-IN te-IN th-TH tr-TR tw-GH uk-UA ur-IN ug-CN vi-VN cy-GB xh-ZA zu-ZU
`);

/** The languages that take over another one's texts, after the pair that they take them from. */
const mapped: Array<[source: string, pairs: string]> = [
  ['ar-EG', 'ar-DZ ar-IL ar-KW ar-LB ar-OM ar-SA ar-AE'],
  ['zh-CN', 'zh-MY zh-SG'],
  ['zh-TW', 'zh-HK'],
  ['ht-HT', 'ht-US'],
  ['hr-HR', 'hr-BA hr-RS'],
  ['en-GB', 'en-DZ en-AU'],
  ['en-US', 'en-CA'],
  ['en-GB', 'en-HK en-IN en-IE en-NZ'],
  ['en-US', 'en-PH'],
  ['en-GB', 'en-ZA en-AE'],
  ['fr-FR', 'fr-DZ fr-BE fr-LB fr-CH'],
  ['de-DE', 'de-BE de-CH'],
  ['hi-IN', 'hi-AE'],
  ['it-IT', 'it-CH'],
  ['ru-RU', 'ru-BY ru-IL ru-LV ru-LT ru-UA'],
  ['es-PY', 'es-AR es-CL es-CO es-GT es-MX es-PE'],
  ['es-US', 'es-PR'],
  ['sv-SE', 'sv-FI'],
  ['ta-IN', 'ta-MY ta-SG'],
  ['ur-IN', 'ur-AE'],
  ['ru-RU', 'ru-MD'],
  ['ro-RO', 'ro-MD'],
];

/**
 * An id here has an effect only if one of the two lists above holds it too.
 */
const active = new Set(list('en-US nl-BE nl-NL fr-CA fr-FR de-AT de-DE es-ES es-US en-CA fr-BE de-BE es-MX'));

/** What differs from the usual row. */
const exceptions: Record<string, Partial<LanguageRow>> = {
  'en-US': {
    siteFacing: true,
    overrideDateConfigs: dmy_12Hr,
    replaceLocalized: {
      resource: 'EN-US',
      options: { namespace: 'STUDY', language: 'en', locale: 'US' },
    },
  },
  'es-US': { overrideDateConfigs: dmy_12Hr },
  'ja-JP': { siteFacing: true, overrideDateConfigs: ymd_24Hr },
  'zu-ZU': { displayLocales: ['ZA'] },
  ...Object.fromEntries(
    list('zh-CN zh-TW ko-KR zh-MY zh-SG zh-HK').map((id) => [id, { overrideDateConfigs: ymd_24Hr }]),
  ),
};

/**
 * The last two letters give the display locale, so es-MX shows under MX. Exceptions are looked up
 * by the row's own id, not by its source: es-PR borrows the texts of es-US but keeps the 24-hour
 * clock. An id without an exception spreads undefined, which adds nothing.
 */
const language = (id: string, mappedFrom: LanguageRow['mappedFrom']): LanguageRow => ({
  id,
  active: active.has(id),
  mappedFrom,
  siteFacing: false,
  subjectFacing: true,
  displayLocales: [id.slice(-2)],
  overrideDateConfigs: dmy_24Hr,
  ...exceptions[id],
});

/**
 * Rows with texts of their own come first and carry false as their source; the borrowing ones
 * follow in the order of the pairs.
 */
export default {
  languageConfig: {
    siteFacingRoles: ArrayRef(['admin', 'site']),
    subjectFacingRoles: ArrayRef(['subject', 'caregiver']),
    // Hands the list back unchanged, so the study filters out nothing here.
    customFiltering: async (languages) => languages,
    languages: [
      ...withTextsOfTheirOwn.map((id) => language(id, false)),
      ...mapped.flatMap(([source, pairs]) => list(pairs).map((id) => language(id, source))),
    ],
  },
} satisfies StudyDesignFragment;

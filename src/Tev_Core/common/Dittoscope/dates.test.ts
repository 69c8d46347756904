/*
 * Checks that dates and times shown in each active language are read back while the app is set to
 * US English. The texts come from the resource files, so a language made active in the study is
 * tested without a change here.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, it } from 'vitest';
import { QV } from '@/application';
import { strings } from '@/core/text';
import languages from '@/trial/common_study/study-design/languages';
import { format } from '../utilities/DateTimeUtils';
import { readDate, readTime } from './dates';

/** The languages that the study uses, each with the one whose texts it takes. */
const active = languages.languageConfig.languages
  .filter((row) => row.active)
  .map(({ id, mappedFrom, overrideDateConfigs }) => ({ id, source: mappedFrom || id, overrideDateConfigs }));

beforeAll(() => {
  for (const { id, source, overrideDateConfigs } of active) {
    const [language, locale] = id.split('-');
    // The folder keeps the hyphen, the file name has an underscore: `xx-YY` leads to
    // `xx-YY/studyStrings.CORE.xx_YY.json`.
    const file = `resources/nls/${source}/studyStrings.CORE.${source.replace('-', '_')}.json`;
    const { dates } = JSON.parse(readFileSync(file, 'utf8'));
    strings.addLanguageResources({ namespace: 'CORE', language, locale, dates });
    strings.addLanguageResources({
      namespace: 'STUDY',
      language,
      locale,
      dateConfigs: overrideDateConfigs,
    });
  }
});

it.each(active)('reads what $id shows, whatever the language now', ({ id }) => {
  const [language, locale] = id.split('-');
  // One moment a month, at hours 0, 2 and so on to 22: every month name occurs, and both midnight
  // and noon.
  const moments = Array.from({ length: 12 }, (_, month) => new Date(2026, month, 5, month * 2, 7));
  QV.Preferred = { language, locale };
  const shown = moments.map((moment) => [format(moment, 'dateFormat'), format(moment, 'timeOutput')]);
  QV.Preferred = { language: 'en', locale: 'US' };
  const read = shown.map(([date, time]) => [readDate(date).getMonth(), readTime(time).getHours()]);
  expect(read).toEqual(moments.map((moment) => [moment.getMonth(), moment.getHours()]));
});

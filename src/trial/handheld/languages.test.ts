/*
 * Starts the core with the study's assets and four small source languages, then switches to
 * languages that the study derives from these. Each has to show the strings of its source, but
 * with the date formats that the study sets for it.
 */
import { expect, it } from 'vitest';
import { QV } from '@/application';
import '@/wrapperjs';
import { takeAssets } from '@/core/assets';
import '@/core';
import { fireTrigger } from '@/core/rules';
import { CurrentContext } from '@/core/session';
import { dataAccess } from '@/core/storage';
import { strings } from '@/core/text';
import { offeredLanguages } from '@/core/views/languages';
import { assets } from '.';

it('languages copied from another can be chosen after the start, with formats of their own', async () => {
  // Each source gives its own name as the text for OK, so the text found later tells which source
  // a language was copied from. The sources are added before the start, so that they are there to
  // be copied.
  for (const pair of ['en-US', 'fr-FR', 'de-DE', 'es-PY']) {
    const [language, locale] = pair.split('-');
    const dateConfigs = { dateFormat: 'other', headerFormat: pair };
    const resources = { OK: pair };
    strings.addLanguageResources({ namespace: 'CORE', language, locale, localized: pair, resources });
    strings.addLanguageResources({ namespace: 'STUDY', language, locale, dateConfigs });
  }
  takeAssets(assets as any);
  await dataAccess.open();
  await fireTrigger('APPLICATION:Loaded');
  const offered = offeredLanguages().map(({ id }) => id);
  expect(offered).toEqual(expect.arrayContaining(['en-CA', 'fr-BE', 'de-BE', 'es-MX']));

  for (const [pair, source] of [
    ['en-CA', 'en-US'],
    ['fr-BE', 'fr-FR'],
    ['de-BE', 'de-DE'],
    ['es-MX', 'es-PY'],
  ]) {
    await CurrentContext().setContextLanguage(pair);
    expect(await QV.getStrings('OK')).toBe(source);
    const own = QV.StudyDesign.languageConfig.languages.find(({ id }) => id === pair)!.overrideDateConfigs;
    // The header format is that of en-US for all four, not that of the source: fr-BE takes its
    // texts from fr-FR and still has 'en-US' here.
    expect(strings.dates({ dateConfigs: {} })).toMatchObject({ ...own, headerFormat: 'en-US' });
  }
});

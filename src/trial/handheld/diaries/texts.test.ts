/*
 * Checks that the US English bundles have a text for each key that the questions of a diary name.
 * The keys are gathered by walking the question records, then looked up in the namespaces of the
 * diary, the study and the core.
 */
import { expect, it } from 'vitest';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { readBundles } from '../../../../build/languageBundles';
import diaries from '.';

const bundles = readBundles(process.cwd()).filter(
  ({ language, locale }) => language === 'en' && locale === 'US',
);
const keysOf = (namespaces: string[]) =>
  new Set(
    bundles
      .filter(({ namespace }) => namespaces.includes(namespace!))
      .flatMap(({ resources }) => Object.keys(resources ?? {})),
  );

/** Widgets that show nothing for these, or never show them. */
const withoutText = [
  ...['100_DC', '120_TP', '130_DTC', '180_LOOP3', '160_FTB'].map(
    (name) => `HHTrainingModule_${name}_q1_W0_modalTitle`,
  ),
  'HHTrainingModule_070_NRS_q1_W0_Text',
];

const isTextField =
  /^(text|label|placeholder|modalTitle|okButtonText|displayText|left|right|labelOne|noEntryText|entryText)$/;

/** The keys that a part of a question's record names. */
function textKeys(value: unknown, name = ''): string[] {
  // Items of a list are judged by the name of the field that holds the list, since they have no
  // name of their own.
  if (Array.isArray(value)) return value.flatMap((item) => textKeys(item, name));
  if (typeof value === 'object' && value !== null) {
    return Object.entries(value).flatMap(([field, part]) => textKeys(part, field));
  }
  return typeof value === 'string' && value && isTextField.test(name) ? [value] : [];
}

it.each(['PRTDIARY', 'HHTrainingModule'])('%s has a text for every key', (diary) => {
  const { questions = [] }: StudyDesignFragment = diaries.studyDesign;
  const named = [
    'DISPLAY_NAME',
    ...questions.filter(({ id }) => id.startsWith(diary)).flatMap((question) => textKeys(question)),
  ];
  const known = keysOf([diary, 'STUDY', 'CORE']);
  // Without this, a walk that finds no keys would pass the next check with nothing compared.
  expect(named.length).toBeGreaterThan(80);
  // Comparing lists instead of counts makes a failure print the missing keys.
  expect(named.filter((key) => !known.has(key) && !withoutText.includes(key))).toEqual([]);
});

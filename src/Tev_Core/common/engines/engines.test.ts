/*
 * Exercises the registry of engines and the looping storage engine that it hands out. Before each
 * test the engine under the key LOOP is deleted and made anew with two fields, a plain value A and
 * a code list B, so no answers carry over. The tests then cover lookups by key, the ids and
 * indexes of loop instances, the checks on historical entries and the display text that arrives
 * asynchronously.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { BaseQuestionnaireView } from '@/core/questionnaire/BaseQuestionnaireView';
import { strings } from '@/core/text';
import { BaseTevEngine } from './BaseTevEngine';
import type { LoopingStorageEngine } from './LoopingStorageEngine';
import './index';
import type { LoopField, LoopInstance } from './loopInstance';

/**
 * The assertion only quiets the compiler: for an empty key the result is null, as a test below
 * expects.
 */
const get = (key = 'LOOP') => BaseTevEngine.getInstance<LoopingStorageEngine>('LoopingStorageEngine', key)!;
const field = (questionID: string, more: Partial<LoopField> = {}): LoopField => ({
  questionID,
  questionIT: `${questionID}_IT`,
  localOnly: false,
  dataType: 'value',
  ...more,
});

let engine: LoopingStorageEngine;

beforeEach(() => {
  BaseTevEngine.deleteInstance('LOOP');
  engine = get();
  engine.setFields([field('A'), field('B', { dataType: 'codeList' })]);
});

describe('the registry of engines', () => {
  it('holds one engine a key until it is forgotten', () => {
    engine.addNewStorageObject();
    expect(get()).toBe(engine);
    // The key alone finds an engine that exists. The class name matters only when one has to be
    // made, so even an unknown class returns the engine under LOOP.
    expect(BaseTevEngine.getInstance('Other', 'LOOP')).toBe(engine);
    expect(BaseTevEngine.deleteInstance('LOOP')).toBe(true);
    expect(get().getNumLoopingItems()).toBe(0);
  });

  it('gives nothing without a key or class, and enters nothing for an unknown class', () => {
    expect([get(''), BaseTevEngine.getInstance('', 'X'), BaseTevEngine.deleteInstance('')]).toEqual([
      null,
      null,
      false,
    ]);
    expect(() => BaseTevEngine.getInstance('Other', 'X')).toThrow();
    // The failed attempt above must leave the key X free, or this call could not make an engine
    // under it.
    expect(BaseTevEngine.getInstance('LoopingStorageEngine', 'X')).toBeTruthy();
  });
});

describe('the instances of a loop', () => {
  it('keep their own ids when they are made at one time, and close up when one goes', () => {
    // Only the date stands still, so all three instances are made at the same millisecond and
    // their ids must differ by something other than the time.
    vi.useFakeTimers({ toFake: ['Date'] });
    for (const value of ['1', '2', '3']) {
      engine.addNewStorageObject();
      engine.updateValue('A', value, engine.getLastIndexInLooping());
    }
    vi.useRealTimers();
    const [, second, third] = engine.getLoopingObjArr().map(({ uniqueIDForView }) => uniqueIDForView);
    // Removing index 1 moves the third instance from index 2 to 1. Its id must still lead to it,
    // and so to the value 3.
    engine.deleteALoopInstance(1);
    expect(engine.findLoopIndexByUniqueIDForView(second)).toBeNull();
    expect(engine.getValue('A', engine.findLoopIndexByUniqueIDForView(third)!)).toBe('3');
  });

  it.each([
    [{ uniqueIDForView: '' }, {}, "expects a 'uniqueIDForView' property."],
    [{ historical: false }, {}, "expects a 'historical' property."],
    [{}, { consideredForReviewScreen: undefined }, "expects a 'consideredForReviewScreen' property"],
    [{}, { dataType: 'null' }, "expects a 'dataType' property"],
  ])('refuse a faulty historical entry %j %j and keep the former ones', (entry, answer, message) => {
    // Gives one valid entry whose parts the arguments override, since they are spread last. The
    // cast lets faulty entries past the type check.
    const build = (more: object, own: object) =>
      [
        {
          uniqueIDForView: '1',
          historical: true,
          questionObjs: [{ questionID: 'A', consideredForReviewScreen: false, ...own }],
          ...more,
        },
      ] as unknown as LoopInstance[];
    const good = build({}, {});
    engine.setHistoricalData(good);
    expect(() => engine.setHistoricalData(build(entry, answer))).toThrow(message);
    // Compares by identity, so a refused call must leave the very array that was set before.
    expect(engine.getHistoricalData()).toBe(good);
  });
});

it('drops the text of a choice that has been changed meanwhile', async () => {
  const questions = [{ id: 'B', widget: { model: { get: () => [{ value: '1', text: 'ONE' }] } } }];
  // Takes the prototype without running the constructor, so the object passes as a questionnaire
  // view with just the one question.
  const view = Object.assign(Object.create(BaseQuestionnaireView.prototype), { questionViews: questions });
  view.id = 'DIARY';
  QV.Data.Questionnaire = view;
  QV.Preferred = { language: 'en', locale: 'US' };
  strings.addLanguageResources({
    namespace: 'DIARY',
    language: 'en',
    locale: 'US',
    resources: { ONE: 'one' },
  });
  engine.addNewStorageObject();
  engine.updateDisplayValue('B', '1', 0);
  await vi.waitFor(() => expect(engine.getDisplayValue('B', 0)).toBe('one'));
  engine.updateDisplayValue('B', '1', 0);
  // Clears the choice while the text for the call before may still be on its way. The short wait
  // gives a late text time to arrive, and it must not overwrite the null.
  engine.updateDisplayValue('B', undefined, 0);
  await new Promise((resolve) => setTimeout(resolve, 5));
  expect(engine.getDisplayValue('B', 0)).toBeNull();
});

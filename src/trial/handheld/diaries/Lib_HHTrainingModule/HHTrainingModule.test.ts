/*
 * Walks through the training as a subject would and checks its screens, its stored answers, its
 * practice loop and the limits of its date and time questions. The first group works on the opened
 * questionnaire, the second mostly fires the rules' triggers and inspects the loop directly, and
 * the third resolves the widget parameters under a fixed clock. The loop is shared state reached
 * through getLoop, so the tests see the same entries as the code they check.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { element, next, tick } from '@/core/questionnaire/testing';
import { Ruvex } from '@/core/rules';
import { dynamicText, strings } from '@/core/text';
import { resolveParameter } from '@/core/widgets/WidgetBase';
import '@/Tev_Core/common/engines';
import { finish, goOn, nextIsRefused, openAt, useDiaries } from '../testing';
import trainingModule from '.';
import { getLoop } from './loop';

const { studyDesign } = trainingModule;
useDiaries(studyDesign);

const id = (name: string) => `HHTrainingModule_${name}`;
/**
 * Waits for one real timeout, by which time promises that are already resolved have run their
 * follow-ups.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve));

describe('the training', () => {
  // Setting the value alone tells nobody, so the input event is sent as well, and it bubbles to
  // reach listeners further up.
  const type = (text: string) => {
    element(`#${id('150_NTB')}_q1_W0_input`).value = text;
    element(`#${id('150_NTB')}_q1_W0_input`).dispatchEvent(new Event('input', { bubbles: true }));
  };

  // Goes on from the current screen to the confirmation, answering just the two questions on the
  // way that need it, and returns the ids of the screens in the order seen.
  async function practise(): Promise<string[]> {
    const view = QV.Data.Questionnaire;
    const seen = [view.currentScreenId];
    while (view.currentScreenId !== id('200')) {
      if (view.currentScreenId === id('040_CRB')) tick(id('040_CRB'));
      if (view.currentScreenId === id('150_NTB')) type('42');
      seen.push(await goOn());
    }
    return seen;
  }

  beforeEach(async () => {
    await Ruvex.trigger('DASHBOARD:Open');
  });

  it('shows seven screens, as often as the subject likes, and stores the confirmation alone', async () => {
    await openAt('HHTrainingModule');
    const seven = ['010', '020', '030', '040_CRB', '150_NTB', '190', '200'].map(id);
    expect(await practise()).toEqual(seven);
    // An entry made before the restart, which must be gone once the subject goes back to the first
    // screen.
    getLoop().addNewStorageObject();
    tick(id('200'), 1);
    expect(await goOn()).toBe(id('010'));
    expect(getLoop().getNumLoopingItems()).toBe(0);
    expect(await practise()).toEqual(seven);
    // The branch back clears the answers, so the earlier confirmation no longer counts and a new
    // one is needed.
    expect(nextIsRefused()).toBe(true);
    tick(id('200'), 0);
    expect(await goOn()).toBe('AFFIDAVIT');
    const stored = await finish();
    // The practice questions are local only, so of the module's own answers just the confirmation
    // is stored.
    expect(Object.keys(stored).filter((alias) => /^(HH|TRN)/.test(alias))).toEqual([
      'HHTrainingModule.0.TRNCNF1B',
    ]);
  });

  it('explains which numbers it takes', async () => {
    await openAt('HHTrainingModule', id('150_NTB'));
    expect(nextIsRefused()).toBe(true);
    // One above the maximum of 99, which is accepted further down. The subject stays on the screen
    // and a dialog tells why.
    type('100');
    await next();
    await settled();
    expect(QV.Data.Questionnaire.currentScreenId).toBe(id('150_NTB'));
    expect(document.querySelector('#modal')!.textContent).toContain('OUT_OF_RANGE_POP_UP_BODY_TEXT');
    element('#modal #ok').click();
    type('99');
    expect(await goOn()).toBe(id('190'));
  });
});

describe('the practice loop', () => {
  beforeEach(() => {
    // The loop's entries show a date with a time, and the expected ending 11:00 comes from this
    // time format.
    strings.addLanguageResources({
      namespace: 'STUDY',
      language: 'en',
      locale: 'US',
      dateConfigs: { dateFormat: '%d.%m.%Y', timeOutput: '%k:%M' },
    });
  });

  // Showing the introduction twice must not add the samples twice, so there are still two entries.
  it('starts with two sample entries, however often its introduction shows', async () => {
    const show = () =>
      Ruvex.trigger(`QUESTIONNAIRE:Displayed/HHTrainingModule/${id('180_LOOP1')}`, undefined, {});
    await show();
    await show();
    const [today, yesterday] = getLoop().getHistoricalData();
    expect(getLoop().getHistoricalData()).toHaveLength(2);
    expect([today, yesterday].map(({ questionObjs }) => questionObjs[1].displayValue)).toEqual([
      '100',
      '200',
    ]);
    expect(today.questionObjs[0].displayValue).toMatch(/ 11:00$/);
    expect(today.questionObjs[0].value).not.toBe(yesterday.questionObjs[0].value);
  });

  it('holds the subject on the review screen until there was an entry', async () => {
    QV.Data.Questionnaire = {};
    // Returns whether the rules prevent the navigation: true means that the subject is held on the
    // screen.
    const leave = async (direction: string) => {
      const screenId = id('180_LOOP2');
      const trigger = `QUESTIONNAIRE:Navigate/HHTrainingModule/${screenId}`;
      return (await Ruvex.trigger(trigger, { direction, screenId })).preventDefault;
    };
    const show = () => Ruvex.trigger(`QUESTIONNAIRE:Displayed/HHTrainingModule/${id('180_LOOP2')}`);
    await Ruvex.trigger('QUESTIONNAIRE:Open/HHTrainingModule');
    await show();
    // With an empty loop only the way forward is barred; going back stays possible.
    expect([await leave('next'), await leave('previous')]).toEqual([true, false]);
    getLoop().addNewStorageObject();
    await show();
    // Deleting the entry again doesn't bar the way, as the screen was shown while there was one.
    getLoop().deleteLastLoopInstance();
    expect(await leave('next')).toBe(false);
    delete QV.Data.Questionnaire;
  });

  it('names the entry that is about to be deleted', async () => {
    const loop = getLoop();
    loop.setFields([
      { questionID: `${id('180_LOOP4')}_q1`, questionIT: 'IT', localOnly: true, dataType: 'codeList' },
    ]);
    loop.addNewStorageObject();
    // Loop numbers count from 0, so this picks the entry whose display value is set in the next
    // line.
    loop.setCurrentLoopNumber(0);
    loop.getLoopingObjArr()[0].questionObjs[0].displayValue = '300';
    expect(await dynamicText.valueOf('dt_ENTVALREV')).toBe('300');
    localStorage.setItem('screenshot', '1');
    // In screenshot mode the text is a fixed sample, whatever the loop holds.
    expect(await dynamicText.valueOf('dt_ENTVALREV')).toBe('100');
  });
});

describe('the time windows', () => {
  beforeEach(() => {
    // A late hour just after a leap day: two days back is 28 February, and four hours ahead is
    // already the next day. The 47 seconds show which limits keep them.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 1, 22, 30, 47) });
  });
  afterEach(() => {
    vi.useRealTimers();
  });

  const parameters = (name: string) =>
    studyDesign.questions!.find((question) => question.id === `${id(name)}_q1`)!.widget!;
  // Resolves the limits with the function that the widgets' base module provides, and turns the
  // resulting texts into dates that can be compared.
  const read = async (...bounds: unknown[]) =>
    (await Promise.all(bounds.map(resolveParameter))).map((text) => new Date(text));

  it('reach two days back and ahead', async () => {
    const { min, max } = parameters('100_DC').paramFunctions;
    const window = [new Date(2024, 1, 28), new Date(2024, 2, 3)];
    expect(await read(min, max)).toEqual(window);
    const { minDate, maxDate } = parameters('110_DS');
    expect(await read(minDate, maxDate)).toEqual(window);
    const loop = parameters('180_LOOP3').paramFunctions;
    // The loop's question ends at the present moment, seconds included, and not two days ahead.
    expect(await read(loop.min, loop.max)).toEqual([window[0], new Date(2024, 2, 1, 22, 30, 47)]);
  });

  it('reach four hours back and ahead, over midnight', async () => {
    // The seconds are dropped, so 22:30:47 becomes 22:30:00. The latest time, 02:30, is smaller
    // than the earliest, 18:30, because the window runs over midnight.
    const { minTime, maxTime, defaultValue } = parameters('120_TP').configuration;
    expect(await Promise.all([minTime(), maxTime(), defaultValue()])).toEqual([
      '18:30:00',
      '02:30:00',
      '22:30:00',
    ]);
  });
});

/*
 * Runs the real dashboard through the router and checks its list of diaries and its send button.
 * The schedule, the opening of a diary, the connection and the sending are replaced, so a test
 * decides what is due and how a transmission ends. Rules added to the dashboard's triggers let a
 * test step in while the screen is being drawn. The rules and the replaced schedule are undone
 * after each test.
 */
import Backbone from 'backbone';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { openQuestionnaire } from '../questionnaire/openQuestionnaire';
import { Ruvex } from '../rules';
import { schedule } from '../schedule';
import { CurrentContext } from '../session';
import { strings } from '../text';
import { isStudyOnline } from '../transmit/connection';
import { transmitAll } from '../transmit/queue';
import { router } from './router';
import { find, prepareStudy } from './testing';
import '.';

vi.mock('../questionnaire/openQuestionnaire', () => ({ openQuestionnaire: vi.fn() }));
// The rest of the module stays real, because sendForms also needs its queueEvents.
vi.mock('../transmit/queue', async (original) => ({
  ...(await original<object>()),
  transmitAll: vi.fn(async () => 0),
}));

vi.mock('../transmit/connection', async (original) => ({
  ...(await original<object>()),
  isStudyOnline: vi.fn(async () => true),
}));

const due = (...ids: string[]) =>
  ids.map((id) => new Backbone.Model({ target: { objectType: 'questionnaire', id } }));
const listed = () => [...find('#questionnairesList').children].map(({ id }) => id);
/**
 * The id is built from the trigger so that afterEach can remove the rule by name. A test that uses
 * a further trigger needs its name in that list too.
 */
const rule = (trigger: string, action: () => unknown) =>
  Ruvex.rules.add({ id: `test ${trigger}`, trigger, resolve: [{ action }] });

beforeEach(async () => {
  await prepareStudy();
  CurrentContext().role = 'subject';
  vi.spyOn(schedule, 'availableDiaries').mockResolvedValue(due('A', 'B', 'C'));
});
afterEach(() => {
  for (const name of ['Open', 'AddedToDashboard', 'Rendered', 'Transmit']) {
    Ruvex.rules.remove(`test DASHBOARD:${name}`);
  }
  vi.restoreAllMocks();
  // Clears the recorded calls, on which a later check that no diary was opened depends.
  vi.mocked(openQuestionnaire).mockReset();
});

describe('the list of diaries', () => {
  it('stands in configured order, once each, though a rule has it drawn again while it grows', async () => {
    let drawn = 0;
    rule('DASHBOARD:AddedToDashboard', () => {
      // Draws again on the second entry only: the counter is 0 at the first, 1 at the second and
      // higher from then on. Without this limit each new drawing would start another.
      if (drawn++ === 1) QV.Data.Questionnaire.render();
    });
    await router.navigate('dashboard');
    // The rule doesn't hand on the promise of its own render, so the end of navigate doesn't prove
    // that the second drawing is done.
    await vi.waitFor(() => expect(listed()).toEqual(['A', 'B', 'C']));
    expect(QV.Data.Questionnaire).toBe(router.view());
  });

  it('is empty until the rules of the opening are done', async () => {
    // The question mark shows whether the rule ran at all: if it didn't, the value stays and the
    // comparison with an empty list fails.
    let before: string[] = ['?'];
    rule('DASHBOARD:Open', () => {
      before = listed();
    });
    await router.navigate('dashboard');
    expect(before).toEqual([]);
    await QV.Data.Questionnaire.render();
    expect(listed()).toEqual(['A', 'B', 'C']);
  });

  it('comes with title and buttons in the language of the moment', async () => {
    for (const [language, locale, LOGOUT] of [
      ['en', 'US', 'Log out'],
      ['de', 'DE', 'Abmelden'],
    ]) {
      strings.addLanguageResources({ namespace: 'CORE', language, locale, resources: { LOGOUT } });
    }
    await router.navigate('dashboard');
    // The language changes while the screen stands, so the next render has to look its texts up
    // anew.
    await CurrentContext().setContextLanguage('de-DE');
    await router.view()?.render();
    expect([find('#logout').textContent, listed()]).toEqual(['Abmelden', ['A', 'B', 'C']]);
    await CurrentContext().setContextLanguage('en-US');
  });

  it('does not open a diary whose time has passed since', async () => {
    await router.navigate('dashboard');
    // The screen still shows A, B and C, but from now on only B is due. The tap on A must
    // therefore redraw the list instead of opening the diary.
    vi.mocked(schedule.availableDiaries).mockResolvedValue(due('B'));
    find('#A').click();
    await vi.waitFor(() => expect(listed()).toEqual(['B']));
    expect(openQuestionnaire).not.toHaveBeenCalled();
    find('#B').click();
    await vi.waitFor(() => expect(openQuestionnaire).toHaveBeenCalledWith('B', expect.anything()));
  });
});

describe('sending', () => {
  // In the second row one record is left, so the result isn't 0. In the third nothing is left, yet
  // sendForms gives up at the connection check before it sends.
  it.each([
    ['all is sent', 0, true, '.notyf__message', 'UPDATE_SUCCESS'],
    ['something stays', 1, true, '#modal', 'UPDATE_FAILED'],
    ['nothing waits and the service is away', 0, false, '#modal', 'UPDATE_FAILED'],
  ])('says how it went when %s', async (_name, waiting, online, place, text) => {
    await router.navigate('dashboard');
    vi.mocked(isStudyOnline).mockResolvedValue(online);
    vi.mocked(transmitAll).mockResolvedValue(waiting);
    find('#transmit').click();
    await vi.waitFor(() => expect(find(place).textContent).toContain(text));
    // Closes the dialog so that it doesn't stand in the way of the next case; after a success
    // there is only a banner and no button to press.
    find('#modal #ok')?.click();
  });
});

/*
 * Walks a small diary from screen to screen and checks the way taken, the triggers fired, the
 * banners shown and the answers kept. The shared helpers open the diary, go on, tick a choice and
 * register rules, while the tests read the state from the view and the page. Several tests replace
 * the branch function `noPain` or the confirm action to steer what happens on leaving the PAIN
 * screen. This works because branching looks the function up by name each time it is evaluated.
 */
import type Backbone from 'backbone';
import { describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Banner } from '../messages';
import type { QuestionnaireView } from './index';
import { diary, element, Home, next, open, rule, tick } from './testing';

describe('a diary', () => {
  it('goes on only with an answer, takes the branch, and goes back the same way with the answer shown', async () => {
    const view = await open();
    expect(element('.page-title').textContent).toBe('My diary');
    expect(view.screenStack).toEqual(['INTRO']);
    element('#nextItem').click();
    await vi.waitFor(() => expect(element('.screen.PAIN')).toBeTruthy());
    expect(element('#nextItem').disabled).toBe(true);
    // The focus lands on the question's text and not on the page title. Question texts are drawn
    // as markup, so the bold tag is part of the content.
    expect(document.activeElement?.innerHTML).toBe('Any <b>pain</b>?');
    // Without an answer this must leave the diary on PAIN.
    await next();
    expect(view.currentScreenId).toBe('PAIN');
    // Choice 1 is the one labelled NO, for which the branch skips DETAILS and goes to LAST.
    tick('PAIN', 1);
    expect(element('#nextItem').disabled).toBe(false);
    await next();
    expect(view.screenStack).toEqual(['INTRO', 'PAIN', 'LAST']);
    await view.back();
    expect(view.screenStack).toEqual(['INTRO', 'PAIN']);
    expect(element('.screen.PAIN input:checked').closest('.choice, div').textContent).toContain('NO');
    // Choice 0 no longer meets the branch, so the diary goes on to DETAILS.
    tick('PAIN', 0);
    await next();
    expect(view.currentScreenId).toBe('DETAILS');
    // Views stand in the order in which their screens were first built. Going back built PAIN_Q
    // again, but the new view took the old one's place, and LAST_Q stays although the way no
    // longer leads through LAST.
    expect(view.getQuestions().map(({ id }) => id)).toEqual([
      'INTRO_Q',
      'PAIN_Q',
      'LAST_Q',
      'DETAILS_Q',
      'NOTE_Q',
    ]);
  });

  it('fires its triggers in order, and a rule can keep the user on the screen', async () => {
    const seen: unknown[] = [];
    rule('QUESTIONNAIRE:Open/DIARY', () => seen.push(['open', Boolean(element('.screen'))]));
    // Rules run with the view as `this`, so they need `function`; an arrow function would not
    // receive it.
    rule('QUESTIONNAIRE:Before', function (this: QuestionnaireView) {
      seen.push(['before', this.data.screens[this.screen].id]);
    });
    rule('QUESTIONNAIRE:Displayed/DIARY', function (this: QuestionnaireView) {
      // The stack is copied because the view goes on changing it, and the recorded entry would
      // change with it.
      seen.push(['displayed', this.currentScreenId, [...this.screenStack]]);
    });
    let stay = true;
    rule('QUESTIONNAIRE:Navigate/DIARY/INTRO', function (this: QuestionnaireView, input: object) {
      seen.push([input, this.currentScreenId]);
      return { preventDefault: stay };
    });
    await open();
    await next();
    stay = false;
    await next();
    const leaving = [{ direction: 'next', screenId: 'INTRO' }, 'INTRO'];
    // The first `next` is stopped by the rule and leaves only the navigation entry; the second
    // repeats that entry and then shows PAIN. The stack is still empty when INTRO is displayed,
    // since `displayScreen` leaves the stack to its caller, but it already holds PAIN when that
    // screen is displayed.
    expect(seen).toEqual([
      ['open', false],
      ['before', 'INTRO'],
      ['displayed', 'INTRO', []],
      leaving,
      leaving,
      ['before', 'PAIN'],
      ['displayed', 'PAIN', ['INTRO', 'PAIN']],
    ]);
  });

  it('takes away the lasting notice about the one before, which would cover answers', async () => {
    Banner.show({ text: 'Timed out', stays: true });
    const shown = '.notyf__toast:not(.notyf__toast--disappear)';
    expect(element(shown)).toBeTruthy();
    await open();
    expect(element(shown)).toBeNull();
  });

  it('stays where it is, and says so, when a branch fails', async () => {
    QV.Branching.branchFunctions.noPain = () => Promise.reject(new Error('no'));
    const say = vi.spyOn(Banner, 'show').mockReturnValue(undefined);
    const view = await open();
    await next();
    tick('PAIN');
    await next();
    expect(view.screenStack).toEqual(['INTRO', 'PAIN']);
    // The failed step must not cost the user the answer just given.
    expect(view.answers.length).toBe(1);
    expect(say).toHaveBeenCalledOnce();
  });

  it('stays without a word when a branch asks whether to leave and the user says no', async () => {
    QV.Branching.branchFunctions.noPain = (_branch: object, view: QuestionnaireView) => view.backoutHandler();
    // A rejected confirm means no. Unlike the failing branch function above, this refusal is the
    // user's own choice, so no banner may appear.
    QV.Actions.confirm = () => Promise.reject();
    const say = vi.spyOn(Banner, 'show').mockReturnValue(undefined);
    const view = await open();
    await next();
    tick('PAIN');
    await next();
    expect([view.currentScreenId, view.screenStack]).toEqual(['PAIN', ['INTRO', 'PAIN']]);
    expect(say).not.toHaveBeenCalled();
  });

  it('leaves no changes of a branch function in the study design, but follows its target', async () => {
    QV.Branching.branchFunctions.noPain = async (branch: any) => {
      // The function gets a copy of the branch, and that copy decides the target: the diary goes
      // to DETAILS while the design still says LAST.
      branch.branchTo = 'DETAILS';
      return true;
    };
    const view = await open();
    await next();
    tick('PAIN');
    await next();
    expect(view.currentScreenId).toBe('DETAILS');
    expect(diary.branches[0].branchTo).toBe('LAST');
  });

  it('gives up the answers only when the user confirms it', async () => {
    const view = await open();
    const ask = vi.fn(() => Promise.reject());
    QV.Actions.confirm = ask;
    // INTRO is the first screen, so going back from it means leaving the diary.
    await view.back();
    expect(ask).toHaveBeenCalledWith({ key: 'BACK_OUT_CONFIRM' });
    expect(QV.router.view()).toBe(view);
    // The mock's type comes from a function that only rejects, so a resolved value needs the cast.
    ask.mockResolvedValue(undefined as never);
    await view.back();
    expect(QV.router.view()).toBeInstanceOf(Home);
    expect(QV.Data.Questionnaire).toBeUndefined();
  });

  it('does not show the target of a branch that has left for the dashboard', async () => {
    QV.Branching.branchFunctions.noPain = async () => {
      localStorage.setItem('questionnaireToDashboard', 'true');
      QV.router.navigate('dashboard');
      // Returning true would normally lead to LAST, but the function has already navigated away,
      // so the current screen must remain PAIN.
      return true;
    };
    const view = await open();
    await next();
    tick('PAIN');
    await next();
    await vi.waitFor(() => expect(QV.router.view()).toBeInstanceOf(Home));
    expect(view.currentScreenId).toBe('PAIN');
    expect(localStorage.getItem('questionnaireToDashboard')).toBeNull();
  });

  it('warns before the page closes on answers, not before', async () => {
    // `dispatchEvent` returns false once a listener prevents the default, which only a cancelable
    // event allows. So true means that the page may close without a warning.
    const leavesPage = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
    await open();
    expect(leavesPage()).toBe(true);
    await next();
    tick('PAIN');
    expect(leavesPage()).toBe(false);
  });
});

describe('the answers', () => {
  it('are found by item, question, group and repeat, in entry order', async () => {
    const view = await open();
    const item = { question_id: 'Q', questionnaire_id: 'DIARY', IG: 'G', IT: 'I' };
    for (const IGR of [1, 2]) view.addIT({ ...item, IGR, response: `r${IGR}` });
    // Added directly, this answer has no IT or IGR, so the searches by item and repeat pass it
    // over.
    view.answers.add({ question_id: 'SYSVAR', OQ_Alias: 'G.NAME', response: 'x' });
    const responses = (found: Backbone.Model[]) => found.map((answer) => answer.get('response'));
    expect(responses(view.queryAnswersByIT('I'))).toEqual(['r1', 'r2']);
    expect(responses(view.queryAnswersByQuestionIDAndIGR('Q', 2))).toEqual(['r2']);
    expect(view.queryAnswersByIT('I')[0].get('OQ_Alias')).toBe('G.1.I');
    view.removeIT('G', 'I', 1);
    // Removing an item that matches nothing must leave the other answers alone.
    view.removeIT('G', 'none', 1);
    expect(responses(view.answers.models)).toEqual(['r2', 'x']);
  });

  it('can be reset with their widgets', async () => {
    const view = await open();
    await next();
    tick('PAIN');
    // LAST has not been shown, so LAST_Q has no view or widget yet; resetting it must still work.
    view.resetAnswersSelected(['PAIN_Q', 'LAST_Q']);
    expect(view.answers.length).toBe(0);
    expect(element('.screen.PAIN input:checked')).toBeNull();
    expect(element('#nextItem').disabled).toBe(true);
  });
});

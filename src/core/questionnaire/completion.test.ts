/*
 * Takes a diary from its first screen through the signed affidavit and checks what the stores hold
 * afterwards. Tests call fillIn to stop at a ticked affidavit, and the following next() signs and
 * stores. Failed or hanging storage is played by replacing changeTogether of the store, and two
 * windows by replacing the browser's locks. A form that was not stored then gets its second chance
 * through the retry button or through the trigger APPLICATION:Loaded, which plays a new start of
 * the application.
 */
import { describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { timeStamp } from '../dates';
import { fireTrigger, Ruvex } from '../rules';
import { dataAccess } from '../storage/dataAccess';
import { Answers } from '../storage/models/Answer';
import { Dashboards } from '../storage/models/Dashboard';
import { LastDiaries, LastDiary } from '../storage/models/LastDiary';
import { Subject, Subjects } from '../storage/models/Subject';
import { Transmissions } from '../storage/models/Transmission';
import type { CompletionView, QuestionnaireView } from './index';
import { element, Home, next, open, rule, rules, subject, tick } from './testing';

// With sending replaced, a stored transmission stays in its store, where the tests count it.
vi.mock('../transmit', () => ({ sendWaiting: vi.fn(async () => 0) }));

/**
 * Reads the stores afresh at each call, so a test sees what was written and not what a model in
 * memory holds.
 */
const stored = async () => ({
  forms: await Dashboards.fetchCollection(),
  answers: await Answers.fetchCollection(),
  waiting: await Transmissions.fetchCollection(),
  last: await LastDiaries.fetchCollection(),
});

/** Answers "no pain", which leads to the last screen, and stops at the affidavit. */
async function fillIn(): Promise<QuestionnaireView> {
  // INTRO has no widget, so Next is free at once. Position 1 on PAIN is NO with the value "0",
  // which makes the branch skip DETAILS and lead to LAST.
  const view = await open();
  await next();
  tick('PAIN', 1);
  await next();
  tick('LAST');
  await next();
  expect(view.currentScreenId).toBe('AFFIDAVIT');
  tick('AFFIDAVIT');
  return view;
}

describe('completion', () => {
  it('stores the form, its answers, its transmission and the time of the diary, after the rules', async () => {
    // A plain function and not an arrow, because the rule is called with the diary's view as its
    // this. By then the completion's view is already the one on display.
    rule('QUESTIONNAIRE:Completed/DIARY', function (this: QuestionnaireView, input: any) {
      expect((QV.router.view() as CompletionView).questionnaire).toBe(this);
      expect(input).toEqual({ questionnaire: 'DIARY', subject });
      this.addIT({
        question_id: 'X',
        questionnaire_id: 'DIARY',
        response: '5',
        IG: 'DIARY',
        IGR: 0,
        IT: 'X',
      });
    });
    const view = await fillIn();
    const { started } = view.data.dashboard!.attributes;
    // This answer is marked as local, so it must be missing from the stored ones below.
    view.answers.add({ question_id: 'NOTE_Q', response: '1', localOnly: true });
    await next();
    const { forms, answers, waiting, last } = await stored();
    expect(forms.length).toBe(1);
    expect(forms.at(0).attributes).toMatchObject({
      questionnaire_id: 'DIARY',
      subject_id: '007',
      started,
      phase: 10,
    });
    // PAIN gives "0" and LAST gives "1", and X comes from the rule. The signature is "1" though
    // its checkbox has the value "0", since the confirmation is a new answer of its own. The
    // role's code 3 is stored as text.
    expect(answers.map((answer) => [answer.get('OQ_Alias'), answer.get('response')])).toEqual([
      ['DIARY.0.PAIN_Q_IT', '0'],
      ['DIARY.0.LAST_Q_IT', '1'],
      ['DIARY.0.X', '5'],
      ['SIGNED', '1'],
      ['CG.0.MVXRole', '3'],
    ]);
    expect(JSON.parse(waiting.at(0).get('params')).dashboardId).toBe(forms.at(0).id);
    // The time of the diary is that of its start, not of its signature.
    expect(last.at(0).get('lastStartedDate')).toBe(timeStamp(new Date(started)));
    expect(QV.router.view()).toBeInstanceOf(Home);
    expect(QV.Data.Questionnaire).toBeUndefined();
  });

  it('keeps the form when storing fails, and tries again without running the rules again', async () => {
    const ran = vi.fn();
    rule('QUESTIONNAIRE:Completed/DIARY', ran);
    // push returns the new length, so one less is the index of the id just added: with one rule
    // already listed it returns 2, and rules[1] is "phase". Being in the list, the rule is removed
    // after the test.
    Ruvex.rules.add({
      id: rules[rules.push('phase') - 1],
      trigger: 'QUESTIONNAIRE:Completed/DIARY',
      resolve: [{ action: 'changePhase', data: { change: true, phase: 20, phaseStartDateTZOffset: 'now' } }],
    });
    await fillIn();
    // Rejects every call until mockRestore, so the first attempt stores nothing and the retry
    // reaches the real method.
    const broken = vi.spyOn(dataAccess.store, 'changeTogether').mockRejectedValue(new Error('full'));
    await next();
    expect(element('#not-stored').hidden).toBe(false);
    // The rule has only noted the new phase in the view's data; the subject may not change before
    // the form is stored.
    expect(subject.get('phase')).toBe(10);
    expect((await stored()).forms.length).toBe(0);
    // dispatchEvent returns false when a listener has called preventDefault, which works only on a
    // cancelable event. The diary's guard still holds the page because the form is waiting.
    expect(window.dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(false);
    broken.mockRestore();
    element('#retry').click();
    await vi.waitFor(() => expect(QV.router.view()).toBeInstanceOf(Home));
    const { forms, waiting } = await stored();
    // One form and one transmission after two attempts, and the rule ran only during the first.
    expect([forms.length, waiting.length, ran.mock.calls.length]).toEqual([1, 1, 1]);
    expect(subject.get('phase')).toBe(20);
    expect((await Subjects.fetchCollection()).map((one) => one.get('phase'))).toEqual([20]);
  });

  it('gives up waiting for a database that is held up, and finds what it has stored after all', async () => {
    await fillIn();
    const { store } = dataAccess;
    const { changeTogether } = store;
    let letGo = () => {};
    const held = new Promise<void>((resolve) => {
      letGo = resolve;
    });
    // Only the first call is held; later ones go to the real method. The original is called on the
    // store because it was taken off its object.
    vi.spyOn(store, 'changeTogether').mockImplementationOnce((changes) =>
      held.then(() => changeTogether.call(store, changes)),
    );
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const storing = next();
    await vi.waitFor(() => expect(store.changeTogether).toHaveBeenCalled());
    // The first write is still held here. Storing has to settle by the timeout alone, or the await
    // below would never end.
    await vi.advanceTimersByTimeAsync(30_000);
    vi.useRealTimers();
    await storing;
    expect(element('#not-stored').hidden).toBe(false);
    // The retry begins before the held write is let go, so the same form can reach the store
    // twice. One transmission at the end shows that it counts once.
    element('#retry').click();
    letGo();
    await vi.waitFor(() => expect(QV.router.view()).toBeInstanceOf(Home));
    expect((await stored()).waiting.length).toBe(1);
  });

  it('gives its phase to the subject that a sync has stored since, and none to one who has ended', async () => {
    QV.StudyDesign.terminationPhase = 999;
    // Each pair is the phase that the sync has stored and the phase expected after the retry: 10
    // becomes 20, while 999, the termination phase, stays.
    for (const [synced, then] of [
      [10, 20],
      [999, 999],
    ]) {
      const view = await fillIn();
      view.data.newPhase = { phase: 20, phaseStartDateTZOffset: 'now' };
      const broken = vi.spyOn(dataAccess.store, 'changeTogether').mockRejectedValue(new Error('full'));
      await next();
      broken.mockRestore();
      // Plays a sync between failure and retry: the stored subject is replaced by a new record
      // with the same krpt, so the phase has to go to that record and not to the one the diary
      // began with.
      await new Subjects().clear();
      await new Subject({ krpt: 'KR', phase: synced }).save();
      element('#retry').click();
      await vi.waitFor(() => expect(QV.router.view()).toBeInstanceOf(Home));
      expect((await Subjects.fetchCollection()).pluck('phase')).toEqual([then]);
    }
  });

  it('finds a form at the next start whose page was closed before it was stored, and stores it once', async () => {
    const view = await fillIn();
    view.data.newPhase = { phase: 20, phaseStartDateTZOffset: 'now' };
    const closed = vi.spyOn(dataAccess.store, 'changeTogether').mockRejectedValue(new Error('closed'));
    await next();
    closed.mockRestore();
    const [key] = Object.keys(localStorage).filter((name) => name.includes('unsavedForm'));
    const left = localStorage.getItem(key)!;
    // The copy must not show the subject's id as readable text.
    expect(left).not.toContain('007');
    await Ruvex.trigger('APPLICATION:Loaded');
    expect(localStorage.getItem(key)).toBeNull();
    // The page may also be closed between storing the form and removing its copy.
    localStorage.setItem(key, left);
    // The second start meets a copy of a form that is already stored. It must drop the copy and
    // leave the counts at one, with four answers and not eight.
    await Ruvex.trigger('APPLICATION:Loaded');
    const { forms, answers, waiting } = await stored();
    expect([forms.length, waiting.length]).toEqual([1, 1]);
    expect((await Subjects.fetchCollection()).pluck('phase')).toEqual([20]);
    expect(answers.map((answer) => answer.get('response'))).toEqual(['0', '1', '1', '3']);
    expect(localStorage.getItem(key)).toBeNull();
  });

  it('keeps both forms of two windows that were signed in the same millisecond', async () => {
    // With getTime fixed, the time alone can't tell the two copies apart. Two stored forms at the
    // end show that neither replaced the other.
    const now = vi.spyOn(Date.prototype, 'getTime').mockReturnValue(1_800_000_000_000);
    const closed = vi.spyOn(dataAccess.store, 'changeTogether').mockRejectedValue(new Error('closed'));
    for (const _window of [1, 2]) {
      await fillIn();
      await next();
    }
    now.mockRestore();
    closed.mockRestore();
    await Ruvex.trigger('APPLICATION:Loaded');
    expect((await stored()).forms.length).toBe(2);
  });

  it('has a copy of the form also while another window keeps it waiting', async () => {
    // A lock request that never settles plays a window that never gives the lock back.
    vi.stubGlobal('navigator', { ...navigator, locks: { request: () => new Promise(() => {}) } });
    const view = await fillIn();
    // Not awaited, since this step can't end while the lock is withheld.
    void view.next();
    const copies = () => Object.keys(localStorage).filter((name) => name.includes('unsavedForm'));
    await vi.waitFor(() => expect(copies()).toHaveLength(1));
    // The hooks don't clear localStorage, so a copy left here would be stored by a later test that
    // triggers a start.
    localStorage.removeItem(copies()[0]);
    vi.unstubAllGlobals();
  });

  // Each row holds the name, how many milliseconds the other window keeps the lock, and how many
  // forms are stored once the start has ended.
  it.each([
    ['stores what was left behind once another window has stored its own', 1000, 1],
    ['starts though another window hangs while it stores, and keeps what was left behind', 60_000, 0],
  ])('%s', async (_case, busy, found) => {
    await fillIn();
    const closed = vi.spyOn(dataAccess.store, 'changeTogether').mockRejectedValue(new Error('closed'));
    await next();
    closed.mockRestore();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const request = async (_name: string, _options: LockOptions, step: () => unknown) => {
      await new Promise((resolve) => setTimeout(resolve, busy));
      return step();
    };
    vi.stubGlobal('navigator', { ...navigator, locks: { request } });
    const starting = fireTrigger('APPLICATION:Loaded');
    // In the first row the lock is free after 1000 ms. In the second only 5000 of 60000 ms pass,
    // and the start must end without it.
    await vi.advanceTimersByTimeAsync(Math.min(busy, 5000));
    vi.useRealTimers();
    await starting;
    vi.unstubAllGlobals();
    expect((await stored()).forms.length).toBe(found);
    // With the real locks back, another start brings both rows to one form: the first stays at
    // one, the second rises from none.
    await fireTrigger('APPLICATION:Loaded');
    expect((await stored()).forms.length).toBe(1);
  });

  it('leaves a newer diary time and phase alone when it stores a form that was left behind', async () => {
    await fillIn();
    const closed = vi.spyOn(dataAccess.store, 'changeTogether').mockRejectedValue(new Error('closed'));
    await next();
    closed.mockRestore();
    // Later than the start of the form left behind, so storing that form must not set the diary's
    // time back.
    const later = '2100-01-01T10:00:00.000Z';
    await new LastDiary({ questionnaire_id: 'DIARY', lastStartedDate: later }).save();
    await subject.save({ phase: 20 });
    await Ruvex.trigger('APPLICATION:Loaded');
    const { forms, last } = await stored();
    expect([forms.length, last.pluck('lastStartedDate')]).toEqual([1, [later]]);
    expect((await Subjects.fetchCollection()).map((one) => one.get('phase'))).toEqual([20]);
  });

  it('stores a form once that another window has stored while the user was asked to try again', async () => {
    await fillIn();
    const broken = vi.spyOn(dataAccess.store, 'changeTogether').mockRejectedValue(new Error('full'));
    await next();
    broken.mockRestore();
    // Here the trigger plays the other window: it stores the form from its copy while this page
    // still offers the retry.
    await Ruvex.trigger('APPLICATION:Loaded');
    element('#retry').click();
    await vi.waitFor(() => expect(QV.router.view()).toBeInstanceOf(Home));
    const { forms, waiting } = await stored();
    expect([forms.length, waiting.length]).toEqual([1, 1]);
  });

  it('stores one form however often Next is pressed', async () => {
    await fillIn();
    const view = QV.Data.Questionnaire;
    // Both calls come before the first step has ended, so the second finds the view moving and
    // returns at once.
    await Promise.all([view.next(), view.next()]);
    expect((await stored()).forms.length).toBe(1);
  });

  it('closes without storing when a rule prevents it, and stays open when the new user could not be saved', async () => {
    // The rule reads this at each run, so one rule serves the failing and the succeeding attempt.
    let failed = true;
    rule('QUESTIONNAIRE:Completed/DIARY', function (this: QuestionnaireView) {
      this.data.userNotSaved = failed;
      return { preventDefault: true };
    });
    const view = await fillIn();
    await next();
    expect(QV.router.view()).toBe(view);
    expect(view.screenStack.at(-1)).toBe('AFFIDAVIT');
    // The screen was built anew on the way back, so the tick shows that the answer was kept.
    expect(element('.screen.AFFIDAVIT input').checked).toBe(true);
    expect(element('[inert]')).toBeNull();
    failed = false;
    // Clicks the real button instead of calling next(), so the redrawn diary must also have its
    // events bound again.
    element('#nextItem').click();
    await vi.waitFor(() => expect(QV.router.view()).toBeInstanceOf(Home));
    expect((await stored()).forms.length).toBe(0);
  });
});

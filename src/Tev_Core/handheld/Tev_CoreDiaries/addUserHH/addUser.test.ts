/*
 * Plays the New_User questionnaire from the first screen to the signature, with the real rules,
 * widgets and storage. The assets are merged and taken once; before each test the stored records
 * are cleared, a site user is signed in and the form is opened. `fillIn` answers the first screen
 * and `sign` goes on from there, so they have to run in that order. The tests then look at what is
 * left: the users, the forms and answers, the queue, the log and the screen shown.
 */
import $ from 'jquery';
import { beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { takeAssets } from '@/core/assets';
import { Banner } from '@/core/messages';
import { openQuestionnaire, type QuestionnaireView } from '@/core/questionnaire';
import { COOL, mergeObjects } from '@/core/registry';
import { Ruvex } from '@/core/rules';
import '@/core/schedule';
import { addUser, CurrentContext, CurrentSubject, mustChangePassword, security } from '@/core/session';
import { dataAccess } from '@/core/storage';
import { Answers } from '@/core/storage/models/Answer';
import { Dashboards } from '@/core/storage/models/Dashboard';
import { Subject } from '@/core/storage/models/Subject';
import { Transmissions } from '@/core/storage/models/Transmission';
import { type User, Users } from '@/core/storage/models/User';
import { strings } from '@/core/text';
import { PageView } from '@/core/views/PageView';
import '@/core/widgets';
import { signatureBoxOf } from '@/core/widgets/SignatureBox';
import { fakeCanvas } from '@/core/widgets/testing';
import common from '@/Tev_Core/common';
import commonStudy from '@/trial/common_study';
import { processTrialAssets } from '@/trial/common_study/processTrialAssets';
import diaries from '..';

/**
 * Differs from the site user's '1234', so that finding it in a screen, the log or the queue points
 * to the new user.
 */
const PASSWORD = '40718';

/** Stands in for the dashboard. */
class Home extends PageView {}
COOL.add('DashboardView', Home);
takeAssets(processTrialAssets(mergeObjects(common, commonStudy, diaries)) as any);
// The site role may add site users alone; the test with the 'admin' role depends on this list.
QV.StudyDesign.roles.get('site')!.set('addPermissionsList', ['site']);

fakeCanvas();

const view = (): QuestionnaireView => QV.Data.Questionnaire;
/**
 * Names are typed into an input and roles picked from a select, so the selector takes either.
 */
const input = (question: string) => $(`#${question} input, #${question} select`);
const nameOf = (user: User) => user.get('username');
const logged = vi.fn();
// One mock takes all three levels, so a single search covers the whole log.
for (const method of ['info', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation(logged);
const tell = vi.spyOn(Banner, 'show');

beforeEach(async () => {
  vi.spyOn(window, 'scrollTo').mockReturnValue(undefined);
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true);
  tell.mockClear();
  QV.Preferred = { language: 'en', locale: 'US' };
  const english = { namespace: 'CORE', language: 'en', locale: 'US', localized: 'English (US)' };
  strings.addLanguageResources({ ...english, resources: { CONNECTION_REQUIRED: 'Connect first' } });
  await dataAccess.open();
  // Users, forms or queued items of the test before would upset the exact lists and counts
  // expected below.
  for (const Stored of [Users, Answers, Dashboards, Transmissions]) await new Stored().clear();
  const staff = { username: 'Ann Site', role: 'site', language: 'en-US', temporaryPassword: '1234' };
  // The login needs the stored user, and the form needs a signed-in user and a subject, so it is
  // opened last.
  await security.login(await addUser(staff), '1234');
  await CurrentContext().refresh();
  CurrentSubject.subject = new Subject({ krpt: 'PT.1' });
  await openQuestionnaire('New_User');
});

/** Fills in the first screen, as far as the user's role. */
async function fillIn(role = 'site') {
  input('ADD_USERNAME').val('Bob Site').trigger('input');
  input('ADD_USER_ROLE').val(role).trigger('change');
  // The answered role redraws the password fields, and they are enabled only when the drawing has
  // ended. Typing has to wait for that.
  await vi.waitFor(() => expect(input('ADD_USER_PASSWORD_CONFIRM').prop('disabled')).toBe(false));
  input('ADD_USER_LANG').val('en-US').trigger('change');
  for (const question of ['ADD_USER_PASSWORD', 'ADD_USER_PASSWORD_CONFIRM']) {
    input(question).val(PASSWORD).trigger('input');
  }
}

/** Goes on from the first screen to the end; on the way, `meddle` may change what was answered. */
async function sign(meddle = () => {}) {
  await view().next();
  // The first screen has been left by now, so a change made here does not pass through its
  // widgets.
  meddle();
  await view().next();
  expect(view().currentScreenId).toBe('AFFIDAVIT');
  const stroke = { points: [{ x: 1, y: 2, time: 3, pressure: 0.5 }] };
  // The canvas is a fake, so the stroke is put straight into the signature box.
  signatureBoxOf($('.signature-box')[0])!.strokes = [stroke] as any;
  // Completes the form, unless a rule keeps the user on the affidavit.
  await view().next();
}

it('adds a user who signs in with the temporary password and must choose a new one', async () => {
  expect(input('ADD_USER_PASSWORD').prop('disabled')).toBe(true);
  await fillIn();
  await view().next();
  expect($('.new-user').text()).toContain(PASSWORD);
  await view().back();
  // Showing the first screen again redraws the password fields; the role answered before enables
  // them, and the typed password must still be there.
  await vi.waitFor(() => expect(input('ADD_USER_PASSWORD').prop('disabled')).toBe(false));
  expect(input('ADD_USER_PASSWORD').val()).toBe(PASSWORD);
  await sign();
  expect(QV.router.view()).toBeInstanceOf(Home);
  const user = (await Users.fetchCollection()).find((one) => nameOf(one) === 'Bob Site')!;
  expect(user.get('language')).toBe('en-US');
  expect(await security.login(user, PASSWORD)).toBe('signedIn');
  expect(mustChangePassword(user)).toBe(true);
});

it('leaves no trace of the password: no form, nothing to send, no line in the log', async () => {
  await fillIn();
  await sign();
  expect([(await Dashboards.fetchCollection()).length, (await Answers.fetchCollection()).length]).toEqual([
    0, 0,
  ]);
  const waiting = await Transmissions.fetchCollection();
  expect([...new Set(waiting.pluck('method'))]).toEqual(['transmitUsers']);
  // As one string, the calls and the queue are searched at whatever depth the password might sit.
  expect(JSON.stringify([logged.mock.calls, waiting])).not.toContain(PASSWORD);
});

it('refuses a role that the signed-in user may not add, wherever it comes from', async () => {
  await fillIn();
  // The role is swapped after the widget offered its choices, so the refusal has to come when the
  // user is saved.
  await sign(() => view().queryAnswersByID('ADD_USER_ROLE')[0].set({ response: '{"role":"admin"}' }));
  expect((await Users.fetchCollection()).map(nameOf)).toEqual(['Ann Site']);
  expect(QV.router.view()).toBe(view());
  expect((await Dashboards.fetchCollection()).length).toBe(0);
});

it('without a connection, holds a role that needs one, and keeps what was typed', async () => {
  await fillIn();
  // The connection goes only after the form is filled in, so it is the check on leaving the
  // affidavit that is met.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await sign();
  expect(tell).toHaveBeenCalledWith(expect.objectContaining({ text: 'Connect first', type: 'error' }));
  expect([view().currentScreenId, view().queryAnswersByID('ADD_USERNAME')[0].get('response')]).toEqual([
    'AFFIDAVIT',
    'Bob Site',
  ]);
  // Going back needs no connection: the rule lets the direction 'previous' pass before it asks.
  await view().back();
  expect(view().currentScreenId).toBe('ADD_USER_S_2');
});

it('opens though the back end takes the request for the users and never answers', async () => {
  vi.useFakeTimers();
  // This promise never settles, so only the time limit around the sync can let the form open.
  vi.spyOn(Users.prototype, 'syncUsers').mockReturnValue(new Promise(() => {}));
  const opening = Ruvex.trigger('QUESTIONNAIRE:Open/New_User', {}, view());
  // The longest wait has to end within these 30 seconds. The fake clock was set before the
  // trigger, so that the limit runs on it.
  await vi.advanceTimersByTimeAsync(30_000);
  vi.useRealTimers();
  await expect(opening).resolves.toBeDefined();
});

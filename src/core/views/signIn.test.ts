/*
 * Drives the sign-in screens through the router and the stored users, much as a person would: fill
 * in fields, submit, then look at the page. Most tests begin with openLogin, which writes a fresh
 * study before it shows the login screen, and go on with signIn or a click. A plain Home page
 * takes the dashboard's place, so finding '#home' means that the sign-in went through. The session
 * outlives a single test, which is why a logout follows each one.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Banner } from '../messages';
import { COOL } from '../registry';
import { CurrentContext, hashPassword, security, unlockCode } from '../session';
import { User, Users } from '../storage/models/User';
import { strings } from '../text';
import { queueEvents } from '../transmit';
import type { ChangePasswordView } from './ChangePasswordView';
import { DashboardView } from './DashboardView';
import type { LoginView } from './LoginView';
import type { NewPasswordView } from './NewPasswordView';
import { PageView } from './PageView';
import { router } from './router';
import { find, prepareStudy, type } from './testing';
import '.';

/**
 * The id is set on the prototype because Backbone reads it while constructing the view, before a
 * class field of the subclass would have its value.
 */
class Home extends PageView {
  static {
    this.prototype.id = 'home';
  }
}

/**
 * The study comes first, since the login screen lists the users it finds in storage. Home is
 * registered on each call because one test below puts the actual dashboard under the same name.
 * The argument overrides fields of the patient's record.
 */
async function openLogin(patient = {}): Promise<void> {
  await prepareStudy(patient);
  COOL.add('DashboardView', Home);
  await router.navigate('login');
}

/**
 * Awaits the view's own handler in place of clicking, so the caller can check the outcome on the
 * next line. It needs the login view to be the current one.
 */
async function signIn(password: string): Promise<void> {
  type('#password', password);
  await (router.view() as LoginView).onSubmit();
}

/**
 * Retries until the element is there, for screens that appear some time after a click; it fails
 * once the time limit of vi.waitFor has passed.
 */
const sees = (selector: string) => vi.waitFor(() => expect(find(selector)).toBeTruthy());

afterEach(() => {
  security.logout();
  vi.restoreAllMocks();
});

describe('signing in', () => {
  it('offers the patient first, lists names as text, and needs a password', async () => {
    await openLogin();
    // The tags are part of the text content, which proves that the name was escaped. Put in as
    // markup, it would read just Ann.
    expect(find('#login-view #user').textContent).toContain('<i>Ann</i>');
    expect(find<HTMLSelectElement>('#user').selectedOptions[0].textContent).toBe('{{ PATIENT }}');
    expect(find('#known-users').textContent?.split('\n')).toContain('{{ SITE_ROLE }}');
    expect(find<HTMLButtonElement>('#submit').disabled).toBe(true);
    type('#password', '1357');
    // A click, not signIn, so that the button's own wiring is tested too.
    find('#submit').click();
    await sees('#home');
    expect(security.activeUser?.get('username')).toBe('007');
  });

  it('lists the users once a sync has brought them', async () => {
    await openLogin();
    // Read before the storage is emptied, so that the same records can be written back as if a
    // sync had brought them.
    const users = await Users.fetchCollection();
    await new Users().clear();
    await router.navigate('login');
    expect(find('#user').textContent).toBe('');
    await users.save();
    // The test does not navigate again: this event alone has to make the open screen list its
    // users.
    queueEvents.trigger('left');
    await vi.waitFor(() => expect(find('#user').textContent).toContain('<i>Ann</i>'));
  });

  it('takes away the lasting notice about whoever had the device before', async () => {
    await openLogin();
    Banner.show({ text: 'Your use has ended', stays: true });
    // Notyf keeps a dismissed toast in the page while it fades out, so toasts that are already
    // disappearing must not count.
    const shown = '.notyf__toast:not(.notyf__toast--disappear)';
    // A wrong password leaves the notice standing; the right one below removes it.
    await signIn('0');
    expect(find(shown)).toBeTruthy();
    await signIn('1357');
    expect(find(shown)).toBeNull();
  });

  it('says that a password is wrong, and after too many lets the unlock code set a new one', async () => {
    await openLogin();
    await signIn('0');
    expect(find('#password-error').textContent).toContain('PASSWORD_INVALID');
    // With maxLoginAttempts at 3, the first wrong password shows an error, and these two make it
    // three, which opens the screen for the unlock code.
    await signIn('0');
    await signIn('0');
    await sees('#forgot-password-view');
    // Worked out from the current date and the study's own settings, so that it matches what the
    // screen expects.
    type('#secret', unlockCode(new Date(), QV.StudyDesign.unlockCodeConfig));
    find('#submit').click();
    await sees('#new-password-view');
    type('#new-password', '8642');
    type('#confirm-password', '8642');
    find('#submit').click();
    await sees('#home');
  });

  it('has a temporary password replaced before anything else, by a different one', async () => {
    await openLogin({ temporaryPassword: true });
    await signIn('1357');
    await sees('#new-password-view');
    // Fills both fields alike, so that a refusal can come from the rule about reuse and not from a
    // mismatch.
    const submit = async (password: string) => {
      type('#new-password', password);
      type('#confirm-password', password);
      await (router.view() as NewPasswordView).onSubmit();
    };
    await submit('1357');
    // Right under the field: with large text the rule fills the screen.
    expect(find('#new-password + .field-error').textContent).toContain('PASSWORD_UNCHANGED');
    await submit('8642');
    await sees('#home');
    // Read from storage again, since the user in memory would not show whether the change was
    // saved.
    const stored = (await Users.fetchCollection()).find((user) => user.get('role') === 'subject');
    expect(stored?.get('temporaryPassword')).toBe(false);
  });

  it('lets in whom a sync has replaced while the screen stood, with the new password alone', async () => {
    await openLogin();
    const users = await Users.fetchCollection();
    // The old id is dropped and the other fields are kept. The salt must stay with the record,
    // because the new password is hashed with it below.
    const { id, ...fields } = users.find((user) => user.get('role') === 'subject')!.toJSON();
    await users.clear();
    await new User({ ...fields, id: '77', password: hashPassword('9753', fields.salt) }).save();
    // The old password must fail although the screen was drawn while it was still valid, so the
    // check has to use the stored record.
    await signIn('1357');
    expect(find('#password-error').textContent).toContain('PASSWORD_INVALID');
    await signIn('9753');
    await sees('#home');
    // The id was given as the text '77' and comes back as a number.
    expect(security.activeUser?.id).toBe(77);
  });

  it('signs out whom a sync has removed, in place of taking her new password', async () => {
    await openLogin();
    await signIn('1357');
    await router.navigate('change_password');
    // The record goes while its user is signed in and has the password form open; the refresh then
    // lets the session notice.
    await security.activeUser!.destroy();
    await security.refresh();
    type('#current-password', '1357');
    type('#new-password', '8642');
    type('#confirm-password', '8642');
    // The actual dashboard replaces Home here, and the login screen must still be the one that
    // ends up showing. The next openLogin registers Home again.
    COOL.add('DashboardView', DashboardView);
    await (router.view() as ChangePasswordView).onSubmit();
    expect([router.view()?.id, security.activeUser]).toEqual(['login-view', undefined]);
  });

  it('shows the rule for a security answer, and says that the question alone was changed', async () => {
    await openLogin();
    // Set after openLogin, which replaces the whole study design. The format asks for 4 to 32
    // letters or digits, so 'Rex' with three fails and 'Rexy' with four passes.
    QV.StudyDesign.answerFormat = '^[a-zA-Z0-9]{4,32}$';
    await signIn('1357');
    await router.navigate('change_secret_question');
    type('#password', '1357');
    type('#answer', 'Rex');
    find('#submit').click();
    await sees('#answer-hint.field-error');
    expect(find('#answer-hint').textContent).toContain('SECRET_ANSWER_RULE');
    // Spied on only now, so that the call can be checked without a banner being drawn.
    const told = vi.spyOn(Banner, 'show').mockReturnValue();
    type('#answer', 'Rexy');
    find('#submit').click();
    await vi.waitFor(() =>
      expect(told).toHaveBeenCalledWith({ text: '{{ SECRET_QUESTION_UPDATED }}', type: 'success' }),
    );
  });

  it("keeps an administrator's choice of language for her session, and no longer", async () => {
    await openLogin({ userType: 'Admin', temporaryPassword: true });
    // A sole option is selected by the browser, so the handler reads 'de-DE' as the choice.
    find('#language').innerHTML = '<option value="de-DE"></option>';
    await (router.view() as LoginView).onLanguageChange();
    await signIn('1357');
    type('#new-password', '8642');
    type('#confirm-password', '8642');
    await (router.view() as NewPasswordView).onSubmit();
    await sees('#home');
    // The choice has to survive the forced change of password as well as the sign-in.
    expect(CurrentContext().langLoc).toBe('de-DE');
    security.logout();
    await router.navigate('login');
    expect(CurrentContext().langLoc).toBe('en-US');
  });

  it('takes a password only once the screen of the chosen user stands', async () => {
    await openLogin();
    type('#password', '1357');
    // The patient is listed first, so the second option is the site user, whose password is 2468.
    const chosen = find<HTMLSelectElement>('#user').options[1].value;
    type('#user', chosen);
    // The helper sends an input event only, while choosing from a list is announced by a change
    // event.
    find('#user').dispatchEvent(new Event('change', { bubbles: true }));
    const before = find<HTMLInputElement>('#password');
    // Checked without waiting: the old field must be emptied and locked at once, or a password
    // typed now would be lost when the screen is redrawn.
    expect([before.value, before.disabled]).toEqual(['', true]);
    expect(find<HTMLButtonElement>('#submit').disabled).toBe(true);
    // A different element under the same selector shows that the new user's screen has replaced
    // the old one.
    await vi.waitFor(() => expect(find('#password')).not.toBe(before));
    type('#password', '2468');
    await vi.waitFor(() => expect(find<HTMLButtonElement>('#submit').disabled).toBe(false));
    // The typed text must still be there, so no late redraw has wiped it.
    expect(find<HTMLInputElement>('#password').value).toBe('2468');
  });

  it('keeps a new password on the screen when it cannot be stored', async () => {
    await openLogin({ temporaryPassword: true });
    await signIn('1357');
    await sees('#new-password-view');
    type('#new-password', '8642');
    type('#confirm-password', '8642');
    // Makes saving fail at the point where a user is turned into its stored form.
    const full = vi.spyOn(User.prototype, 'toStored').mockImplementation(() => {
      throw new Error('storage full');
    });
    find('#submit').click();
    await vi.waitFor(() => expect(find('#form-error').textContent).toContain('LOCAL_STORAGE_FAILURE'));
    expect(find<HTMLInputElement>('#new-password').value).toBe('8642');
    full.mockRestore();
    // Nothing is typed again: the second attempt works with the values that the failed one left in
    // the fields.
    find('#submit').click();
    await sees('#home');
  });

  it("draws the screen once more in the user's language, and never for ever", async () => {
    strings.addLanguageResources({
      namespace: 'CORE',
      language: 'ar',
      locale: 'EG',
      direction: 'rtl',
      resources: { LOG_IN: 'دخول' },
    });
    // The language has no icons of its own, and takes those of one that is read from the left.
    const icons = { namespace: 'ICONS', language: 'en', locale: 'US', resources: { LOGIN: 'arrow-r' } };
    strings.addLanguageResources(icons);
    // Called directly and not through openLogin, because the spy below must be in place before the
    // login screen is first drawn.
    await prepareStudy({ language: 'ar-EG' });
    // A test tool may hold the app in another language than the one asked for.
    const held = vi.spyOn(CurrentContext(), 'setContextLanguage').mockResolvedValue(undefined);
    await router.navigate('login');
    // The language never changes here, so a screen that redrew until it matched would loop. One
    // request is the limit, and asking again reports false.
    expect(held).toHaveBeenCalledOnce();
    expect(await (router.view() as LoginView).translateToUserLanguage()).toBe(false);
    held.mockRestore();
    // With the real method back, another drawing reaches the user's language, its direction and
    // its mirrored icon.
    await router.view()?.render();
    expect(find('#submit').textContent).toContain('دخول');
    expect(document.documentElement.dir).toBe('rtl');
    expect(find('#submit .icon-arrow-r').classList).toContain('icon-mirrored');
  });

  it('keeps the focus when the screen is drawn anew', async () => {
    await openLogin();
    for (const selector of ['#sync-button', '.page-title']) {
      find(selector).focus();
      await router.view()?.render();
      // Looked up again after the drawing, since the focused element may have been replaced by a
      // new one. A button and the title are both tried.
      expect(document.activeElement).toBe(find(selector));
    }
  });

  it('holds the digits of a telephone number together', async () => {
    await openLogin();
    const resources = { SUPPORT_MESSAGE: 'Call 800-555-0199, day 1 to 5' };
    strings.addLanguageResources({ namespace: 'CORE', language: 'en', locale: 'US', resources });
    await router.navigate('support');
    // The single match also shows that the lone digits 1 and 5 in the same sentence are left as
    // they are.
    expect([...document.querySelectorAll('bdi')].map((number) => number.textContent)).toEqual([
      '800-555-0199',
    ]);
  });
});

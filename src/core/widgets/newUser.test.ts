/*
 * Fills in a diary that adds a user, fires the SAVE trigger on it, and checks what then stands in
 * the Users store and what the banner was told. The setup empties page and store before each test
 * and puts the save action behind SAVE. The helper addUserDiary draws the widgets, whose answers
 * the action gathers by their field names. A refused save shows in userNotSaved and in the banner;
 * a refused field shows in validate() and in the alert beside it.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { QV } from '@/application';
import { Banner } from '../messages';
import { Ruvex } from '../rules';
import { buildRoles, CurrentContext, checkPassword, security } from '../session';
import { User, Users } from '../storage/models/User';
import { ask, openQuestionnaire, registerTexts, type } from './testing';
import './index';

/**
 * The banner is replaced for the whole run, so a refusal is read from the arguments of this spy.
 * Clearing it before each test drops the calls but keeps the replacement.
 */
const told = vi.spyOn(Banner, 'show').mockReturnValue();
const save = 'newUserSave';

beforeEach(async () => {
  document.body.innerHTML = '';
  told.mockClear();
  registerTexts(
    { INVALID_ENTRY: 'Invalid', USER_ALREADY_EXISTS: 'Taken', PASSWORD_MISMATCH: 'Differs' },
    'CORE',
  );
  // The refusals below rest on these rules: "12" is too short for a password, and the role "site"
  // may add "site" but not "admin".
  QV.StudyDesign = {
    defaultPasswordFormat: { min: 4, max: 8, custom: [/^\d{4,8}$/] },
    roles: buildRoles([
      { id: 'site', displayName: 'SITE_ROLE', addPermissionsList: ['site'] },
      { id: 'admin' },
    ]),
  } as any;
  CurrentContext().role = 'site';
  await new Users().clear();
  // Must follow the clearing. The check of the name field looks through the users of the context
  // without refreshing them, so a user of the test before would still count as taken.
  await CurrentContext().refresh();
  Ruvex.rules.add({
    id: save,
    trigger: 'SAVE',
    resolve: [{ action: save }, { action: 'updateCurrentContext' }],
  });
});

/** The filled-in diary. */
async function addUserDiary(name: string, role = 'site', password = '1234') {
  const questionnaire = openQuestionnaire('New_User');
  // The third entry is merged into the widget's record. The id PASSWORD thus replaces the default
  // "password_W", and a confirmation can refer to it.
  const fields: Array<[string, string, object?]> = [
    [
      'username',
      'AddUserTextBox',
      { validation: { validationFunc: 'checkUserNameField', params: { minLength: 3 } } },
    ],
    ['role', 'RoleSelectWidget'],
    ['language', 'LanguageSelectWidget'],
    ['password', 'TempPasswordTextBox', { id: 'PASSWORD', configuration: { obfuscate: false } }],
    ['salt', 'HiddenField', { value: 'word' }],
  ];
  // Promise.all keeps the order of the fields, so the first four names fit only while the list
  // above starts with these four. The salt needs no name, as its answer comes from its configured
  // value.
  const [nameBox, roles, languages, passwordBox] = await Promise.all(
    fields.map(([field, type, more]) =>
      ask({ type, field, ...more }, { questionnaire, id: field, IT: field }),
    ),
  );
  type(nameBox, name);
  roles.addAnswer({ response: JSON.stringify({ role }) });
  languages.addAnswer({ response: 'en-US' });
  type(passwordBox, password);
  return { questionnaire, nameBox };
}

it('gives users with the same temporary password a salt and a digest of their own', async () => {
  // The names must differ, since a taken one is refused; the password is "1234" both times.
  for (const name of ['Ann Site', 'Bob Site']) {
    const { questionnaire } = await addUserDiary(name);
    const outcome = await Ruvex.trigger('SAVE', {}, questionnaire);
    // preventDefault is true after a success as well as after a failure, so only userNotSaved
    // tells the two apart.
    expect([outcome.preventDefault, questionnaire.data.userNotSaved]).toEqual([true, false]);
  }
  const users = await Users.fetchCollection();
  expect(users.pluck('username')).toEqual(['Ann Site', 'Bob Site']);
  expect(new Set(users.pluck('password')).size).toBe(2);
  for (const user of users) {
    // The hidden field gives the prefix "word"; the digits after it are what sets one user's salt
    // apart from another's.
    expect(user.get('salt')).toMatch(/^word\d{8,32}$/);
    expect(checkPassword('1234', user)).toBe(true);
  }
});

// Each row breaks one rule and keeps those that are checked before it. "ann site " counts as taken
// because names are compared trimmed and in lower case, which makes both "ann site".
it.each([
  ['a role that the signed-in user may not add', ['Eve', 'admin', '1234'], 'Invalid'],
  ['a password against the rules', ['Eve', 'site', '12'], 'Invalid'],
  ['a name that is taken', ['ann site ', 'site', '1234'], 'Taken'],
])('refuses %s, and marks the diary as not saved', async (_what, [name, role, password], reason) => {
  // This first save must succeed: it takes the name for the third row, and is the one user still
  // counted at the end.
  await Ruvex.trigger('SAVE', {}, (await addUserDiary('Ann Site')).questionnaire);
  const { questionnaire } = await addUserDiary(name, role, password);
  const outcome = await Ruvex.trigger('SAVE', {}, questionnaire);
  expect([outcome.preventDefault, questionnaire.data.userNotSaved]).toEqual([true, true]);
  expect(told).toHaveBeenCalledWith({ text: reason });
  expect((await Users.fetchCollection()).length).toBe(1);
});

it('refuses any user once a sync has deactivated the one who adds', async () => {
  // Everything typed is valid here, so the refusal can only come from the state of the signed-in
  // user, which is looked at before the entries.
  security.activeUser = new User({ username: 'Cem', role: 'site', active: 0 });
  const { questionnaire } = await addUserDiary('Ann Site');
  await Ruvex.trigger('SAVE', {}, questionnaire);
  // Logs out before the expectations, so that a failing one doesn't leave Cem signed in for the
  // next test.
  security.logout();
  expect(questionnaire.data.userNotSaved).toBe(true);
  expect((await Users.fetchCollection()).length).toBe(0);
});

it('says beside the field why a name is refused, until it is changed', async () => {
  // "Al" has two characters, one less than the minLength of 3.
  const { nameBox } = await addUserDiary('Al');
  expect(nameBox.validate()).toBe(false);
  // A function, so that each try of waitFor reads the page anew; the text arrives some time after
  // validate() has returned.
  const alert = () => nameBox.$('[role=alert]').text();
  await vi.waitFor(() => expect(alert()).toBe('Invalid'));
  type(nameBox, 'Ali');
  expect([alert(), nameBox.validate()]).toEqual(['', true]);
});

it('refuses a confirmation that no longer repeats the password', async () => {
  const { questionnaire } = await addUserDiary('Ann Site');
  const again = await ask(
    {
      type: 'ConfirmationTextBox',
      fieldToConfirm: 'PASSWORD',
      configuration: { obfuscate: false },
      validationErrors: [{ property: 'isValid', errorType: 'banner', errString: 'INVALID_ENTRY' }],
      validation: { validationFunc: 'confirmFieldValue', params: { errorString: 'PASSWORD_MISMATCH' } },
    },
    { questionnaire, id: 'again' },
  );
  type(again, '1234');
  expect([again.validate(), again.$('.has-success').length]).toEqual([true, 1]);
  // The question is found by its own id "password", while fieldToConfirm names the id of the
  // widget, PASSWORD.
  type(questionnaire.questionViews.find(({ id }: any) => id === 'password').widget, '12345');
  // The confirmation still holds "1234", and is compared afresh with "12345" at each validate().
  expect([again.validate(), again.$('.has-success').length]).toEqual([false, 0]);
  await vi.waitFor(() => expect(again.$('[role=alert]').text()).toBe('Differs'));
  expect(told).not.toHaveBeenCalled();
});

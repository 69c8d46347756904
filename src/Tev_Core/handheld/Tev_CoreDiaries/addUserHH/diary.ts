/*
 * Describes the form that adds a user: two screens, their seven questions and the widget of each.
 * The first screen collects name, role, language, password and a hidden salt; the second shows the
 * password message. The parts refer to each other by plain strings: screens name question ids, the
 * role's widget names class names, and the confirmation names a widget id. The rules of the same
 * diary draw the password fields anew once a role is known.
 */
import { QV } from '@/application';
import type { QuestionRecord } from '@/core/questionnaire/types';
import type { StudyDesignFragment } from '@/core/StudyDesign';
import { getRoleInputType } from '@/core/session';
import { settings } from '@/settings';

const IG = 'Add_User';

/** The number names the question's item and its widget. */
const question = (
  id: string,
  number: number,
  className: string,
  widget: { type: string; [parameter: string]: unknown },
): QuestionRecord => ({
  id,
  IG,
  IT: `ADD_USER_${number}`,
  skipIT: '',
  title: '',
  text: [],
  className,
  widget: { id: `ADD_USER_W_${number}`, templates: {}, answers: [], ...widget },
});

/**
 * Shared by the password and its confirmation. Both start disabled, and the diary's rules enable
 * them when a role has been answered.
 */
const password = {
  disabled: true,
  validationErrors: [{ property: 'isValid', errorType: 'banner', errString: 'INVALID_ENTRY' }],
  // A function, because the role is known only while the form is open; read at load, there would
  // be no questionnaire to ask.
  getRoleInputType: () => getRoleInputType(QV.Data.Questionnaire.data.newUserRole),
  configuration: { obfuscate: false },
};

/**
 * The flag holds for all questions of the screen alike.
 */
const screen = (id: string, mandatory: boolean, questions: string[]) => ({
  id,
  className: id,
  questions: questions.map((name) => ({ id: name, mandatory })),
});

/**
 * Renumbering a question changes its item and its widget id: number 4 gives ADD_USER_4 and
 * ADD_USER_W_4, and the confirmation finds the password by the latter. The limits of the name
 * stand both in the widget and in its validation and have to agree: "Bo" is too short for the
 * pattern, "Bob" fits.
 */
export default {
  questionnaires: [
    {
      id: 'New_User',
      SU: 'New_User',
      displayName: 'NEW_USER',
      className: 'ADD_USER',
      affidavit: 'NewUserAffidavit',
      product: ['mivora', 'mivora-web'],
      screens: ['ADD_USER_S_1', 'ADD_USER_S_2'],
      branches: [],
    },
  ],
  screens: [
    screen('ADD_USER_S_1', true, [
      'ADD_USERNAME',
      'ADD_USER_ROLE',
      'ADD_USER_LANG',
      'ADD_USER_PASSWORD',
      'ADD_USER_PASSWORD_CONFIRM',
      'ADD_USER_SALT',
    ]),
    screen('ADD_USER_S_2', false, ['ADD_USER_PASSWORD_MESSAGE']),
  ],
  // The role's widget finds the language and the passwords by the class names of their questions.
  questions: [
    question('ADD_USERNAME', 1, 'ADD_USER', {
      type: 'AddUserTextBox',
      label: 'FULL_NAME',
      field: 'username',
      maxLength: 20,
      allowedKeyRegex: '[\\w\\W ]',
      validateRegex: '[\\w\\W ]{3,}',
      validation: { validationFunc: 'checkUserNameField', params: { maxLength: 20, minLength: 3 } },
    }),
    question('ADD_USER_ROLE', 2, 'ROLE', {
      type: 'RoleSelectWidget',
      label: 'ROLES',
      field: 'role',
      params: { language: 'LANGUAGE', password: 'PASSWORD' },
      validation: { validationFunc: 'checkRoleFieldWidget', params: { errorString: 'CONNECTION_REQUIRED' } },
    }),
    question('ADD_USER_LANG', 3, 'LANGUAGE', {
      type: 'LanguageSelectWidget',
      label: 'LANGUAGE',
      field: 'language',
      validation: { validationFunc: 'checkLanguageFieldWidget', params: {} },
    }),
    question('ADD_USER_PASSWORD', 4, 'PASSWORD', {
      ...password,
      type: 'TempPasswordTextBox',
      label: 'TEMP_PASSWORD',
      field: 'password',
      validation: { validationFunc: 'checkPasswordFieldWidget', params: {} },
    }),
    question('ADD_USER_PASSWORD_CONFIRM', 5, 'PASSWORD', {
      ...password,
      type: 'ConfirmationTextBox',
      label: 'CONFIRM_TEMP_PASS',
      field: 'confirm',
      fieldToConfirm: 'ADD_USER_W_4',
      validation: { validationFunc: 'confirmFieldValue', params: { errorString: 'PASSWORD_MISMATCH' } },
    }),
    question('ADD_USER_PASSWORD_MESSAGE', 6, 'ADD_USER', {
      type: 'PasswordMessageWidget',
      text: {
        tempPasswordMessage: 'TEMPORARY_PASSWORD_MESSAGE',
        tempPassword: 'TEMP_PASSWORD',
        role: 'ROLES',
        language: 'LANGUAGE',
        userName: 'USER_NAME',
      },
    }),
    {
      id: 'ADD_USER_SALT',
      IG,
      IT: 'ADD_USER_SALT',
      title: '',
      text: [],
      className: 'ADD_USER_SALT',
      widget: { id: 'ADD_USER_W_7', type: 'HiddenField', field: 'salt', value: settings.newUserSalt },
    },
  ],
} satisfies StudyDesignFragment;

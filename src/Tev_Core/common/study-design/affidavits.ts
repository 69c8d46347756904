/*
 * Builds the study design's affidavit records, each with its text keys, its krSig and the widget
 * that takes the confirmation. Small factories fill in what records of one kind share, so the list
 * at the end shows only the differences. Each call makes a new widget object, so records with the
 * same widget id don't share one.
 */
import type { AffidavitRecord } from '@/core/questionnaire/affidavit';
import type { StudyDesignFragment } from '@/core/StudyDesign';

type Widget = AffidavitRecord['widget'];

const checkBox = (id: string): Widget => ({
  id,
  type: 'CheckBox',
  className: 'CheckBox',
  answers: [{ text: 'OK', value: '0' }],
});

const signature = (id: string): Widget => ({ id, type: 'SignatureBox', className: 'AFFIDAVIT' });

/**
 * Unlike the other two widgets this one validates its input: checkAffidavitCredentials is named as
 * the check, and its parameters give the string keys for the message, header and button of a
 * failure.
 */
const password = (id: string): Widget => ({
  id,
  type: 'PasswordWidget',
  className: 'PasswordAffidavit',
  templates: { input: 'PasswordAffidavitPassword' },
  validation: {
    validationFunc: 'checkAffidavitCredentials',
    params: { errorStrings: { failed: { errString: 'PASSWORD_INVALID', header: 'ERROR_TITLE', ok: 'OK' } } },
  },
});

const affidavit = (id: string, text: string[], krSig: string, widget: Widget): AffidavitRecord => ({
  id,
  text,
  templates: { question: 'AffidavitText' },
  krSig,
  widget,
});

const HELP = ['AFFIDAVIT_HELP', 'AFFIDAVIT'];
/**
 * The same array goes into several records, so changing it in place through one would change the
 * others.
 */
const HELP_FOR_SUBJECT = ['P_AFFIDAVIT_HEADER', ...HELP];

/**
 * DEFAULT, CheckBoxAffidavit and P_CheckBoxAffidavit are alike but for their id;
 * SiteCheckBoxAffidavit also leaves out P_AFFIDAVIT_HEADER.
 */
export default {
  affidavits: [
    affidavit('DEFAULT', HELP_FOR_SUBJECT, 'AFFIDAVIT', checkBox('AFFIDAVIT_WIDGET')),
    affidavit('CheckBoxAffidavit', HELP_FOR_SUBJECT, 'AFFIDAVIT', checkBox('AFFIDAVIT_WIDGET')),
    affidavit('SiteCheckBoxAffidavit', HELP, 'AFFIDAVIT', checkBox('AFFIDAVIT_WIDGET')),
    affidavit('P_CheckBoxAffidavit', HELP_FOR_SUBJECT, 'AFFIDAVIT', checkBox('AFFIDAVIT_WIDGET')),
    affidavit('CustomAffidavit', HELP_FOR_SUBJECT, 'CustomAffidavit', checkBox('CUSTOM_AFFIDAVIT_WIDGET')),
    affidavit(
      'SignatureAffidavit',
      ['P_AFFIDAVIT_HEADER', 'SITE_REPORT_AFF'],
      'SubmitForm',
      signature('SIGNATURE_AFFIDAVIT_WIDGET'),
    ),
    affidavit(
      'P_SignatureAffidavit',
      ['P_AFFIDAVIT_HEADER', 'PATIENT_REPORT_AFF'],
      'SubmitForm',
      signature('P_SIGNATURE_AFFIDAVIT_WIDGET'),
    ),
    affidavit(
      'FirstUserSignatureAffidavit',
      ['FIRST_USER_AFFIDAVIT'],
      'SubmitForm',
      signature('P_SIGNATURE_AFFIDAVIT_WIDGET'),
    ),
    affidavit('NewUserAffidavit', ['SITE_REPORT_AFF'], 'SubmitForm', signature('SIGNATURE_AFFIDAVIT_WIDGET')),
    affidavit(
      'PasswordAffidavit',
      ['SITE_REPORT_PASSWORD_AFF'],
      'SubmitForm',
      password('PASSWORD_AFFIDAVIT_WIDGET'),
    ),
    affidavit(
      'P_PasswordAffidavit',
      ['P_AFFIDAVIT_HEADER', 'PATIENT_PASSWORD_REPORT_AFF'],
      'SubmitForm',
      password('PASSWORD_AFFIDAVIT_WIDGET'),
    ),
  ],
} satisfies StudyDesignFragment;

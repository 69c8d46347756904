/*
 * Registers the check that what is typed is the password of the signed-in user; with nobody signed
 * in, it fails too.
 */
import { QV } from '@/application';
import { checkPassword } from '../../session';
import type { PasswordWidget } from '../PasswordWidget';

/** The signer's own password confirms the form. */
QV.Widget.ValidationFunctions.checkAffidavitCredentials = ({ typed }: PasswordWidget) => {
  const { activeUser } = QV.security;
  return activeUser && checkPassword(typed, activeUser) ? undefined : 'PASSWORD_INVALID';
};

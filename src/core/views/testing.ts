/*
 * Gives the view tests a known starting point and two small helpers for acting on the page.
 * Preparing a study overwrites the global settings and empties the users in storage, so it has to
 * run before a screen that reads them is opened.
 */
import Backbone from 'backbone';
import { vi } from 'vitest';
import { QV } from '@/application';
import { buildRoles, hashPassword } from '../session';
import { dataAccess } from '../storage';
import { User, Users } from '../storage/models/User';
import '../Utilities';

/**
 * The cast hides a missing element: the result is then null, which the tests use to check that
 * something is absent.
 */
export const find = <E extends HTMLElement>(selector: string): E => document.querySelector(selector) as E;

export function type(selector: string, value: string): void {
  const field = find<HTMLInputElement>(selector);
  field.value = value;
  // Setting a value from code fires no event, so one is sent by hand; it bubbles to reach handlers
  // bound on a parent.
  field.dispatchEvent(new Event('input', { bubbles: true }));
}

/** A small study with two users: a patient, whose password is 1357, and a site user, whose password is 2468. */
export async function prepareStudy(patient: object = {}): Promise<void> {
  vi.spyOn(window, 'scrollTo').mockReturnValue(undefined);
  localStorage.clear();
  QV.Preferred = { language: 'en', locale: 'US' };
  QV.Data = {};
  QV.StudyDesign = {
    maxLoginAttempts: 3,
    lockoutTime: 5,
    unlockCodeConfig: { seedCode: 1234, codeLength: 6 },
    roles: buildRoles([
      { id: 'subject', displayName: 'PATIENT' },
      { id: 'site', displayName: 'SITE_ROLE' },
    ]),
    defaultPasswordFormat: { min: 4 },
    questionnaires: new Backbone.Collection([{ id: 'A', displayName: 'A' }, { id: 'B' }, { id: 'C' }]),
    schedules: [],
    securityQuestions: [{ key: 0, text: 'SECURITY_QUESTION_0', display: true }],
  } as any;
  // Storage has to be open before users are cleared or saved.
  await dataAccess.open();
  await new Users().clear();
  const common = { active: 1, salt: '1', language: 'en-US' };
  const fields = { username: '007', role: 'subject', password: hashPassword('1357', '1') };
  // The caller's fields are spread last and win over the defaults. A caller that changes the salt
  // must supply a matching password hash.
  await new User({ ...common, ...fields, ...patient }).save();
  await new User({
    ...common,
    username: '<i>Ann</i>',
    role: 'site',
    password: hashPassword('2468', '1'),
  }).save();
}

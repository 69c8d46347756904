/*
 * Compares a typed password with a user's salted hash, and judges a proposed one by the format
 * that applies to the role. The format decides first; only after a refusal is the text key for it
 * chosen.
 */
import { QV } from '@/application';
import { hashPassword } from './digests';
import { findRole } from './roles';
import type { PasswordFormat } from './types';

interface StoredPassword {
  get(field: 'password' | 'salt'): string | undefined;
}

/**
 * A user without a stored password is refused whatever is typed; a missing salt counts as empty.
 */
export const checkPassword = (password: string, user: StoredPassword): boolean =>
  Boolean(user.get('password')) && hashPassword(password, user.get('salt') ?? '') === user.get('password');

const count = (password: string, kind: RegExp): number => password.match(kind)?.length ?? 0;

/**
 * Runs count in both directions: "12" and "21" alike.
 */
const isRun = (a: string, b: string): boolean => Math.abs(a.charCodeAt(0) - b.charCodeAt(0)) === 1;

function keepsFormat(password: string, format: PasswordFormat): boolean {
  const { min = 0, max = Infinity, lower = 0, upper = 0, alpha = 0, numeric = 0, special = 0 } = format;
  const pairs = [...password].slice(1).map((letter, index) => [password[index], letter] as const);
  // A custom pattern has to cover the whole password, not a part of it. Copying it makes even a
  // global pattern start from the beginning.
  return (
    password.length >= min &&
    password.length <= max &&
    count(password, /\p{Ll}/gu) >= lower &&
    count(password, /\p{Lu}/gu) >= upper &&
    count(password, /\p{L}/gu) >= alpha &&
    count(password, /\d/g) >= numeric &&
    count(password, /[^\p{L}\d]/gu) >= special &&
    (format.custom ?? []).every((pattern) => new RegExp(pattern).exec(password)?.[0] === password) &&
    (format.allowRepeating !== false || !pairs.some(([a, b]) => a === b)) &&
    (format.allowConsecutive !== false || !pairs.some(([a, b]) => isRun(a, b)))
  );
}

/** The key of the text that says why a new password is refused, or nothing when it will do. */
export function passwordProblem(password: string, roleId?: string): string | undefined {
  const role = findRole(roleId);
  // A role's own format replaces the study's default entirely; limits it leaves out don't apply.
  const format: PasswordFormat = role?.get('passwordFormat') ?? QV.StudyDesign.defaultPasswordFormat ?? {};
  if (keepsFormat(password, format)) return undefined;
  const isNumeric = role?.get('passwordInputType') === 'number';
  return isNumeric && /\D/.test(password) ? 'PASSWORD_INVALID_CHARACTERS' : 'CREATE_PERMANENT_PASSWORD';
}

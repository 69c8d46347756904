import { inTurn } from '../inTurn';
import { User } from '../storage/models/User';
import { saveTogether } from '../storage/saveTogether';
import { sendWaiting } from '../transmit/retry';
import { bringUpToDate } from './currentUser';
import { hashAnswer, hashPassword, newSalt, randomId } from './digests';
import { storedSite } from './storedSite';
import { syncRequest } from './userSync';

export interface NewUser {
  username: string;
  role: string;
  language: string;
  /** The new user is asked for one of her own at the first sign-in. */
  temporaryPassword: string;
  /** Begins the user's own random salt. */
  saltPrefix?: string;
}

/** Stores a change of a user together with the request that tells the back end of it. */
async function change(user: User, fields: Record<string, unknown>): Promise<void> {
  await inTurn(async () => {
    // A sync may have brought another device's changes since this record was read.
    if (!user.isNew() && !(await bringUpToDate(user)))
      throw new Error(`User ${user.id} is not stored any more`);
    // It counts as the latest change also where the clock was ahead at the one before.
    const updated = Math.max(new Date().getTime(), (user.get('updated') ?? 0) + 1);
    // Whoever reads the users anew meanwhile puts into the user what is stored as yet.
    const changed = new User({ ...user.attributes, ...fields, updated });
    await saveTogether([changed, ...syncRequest()]);
    user.set(changed.attributes);
  });
  void sendWaiting();
}

function newPassword(password: string, saltPrefix?: string): { password: string; salt: string } {
  const salt = newSalt(saltPrefix);
  return { password: hashPassword(password, salt), salt };
}

export async function addUser(fields: NewUser): Promise<User> {
  const { username, role, language, temporaryPassword, saltPrefix } = fields;
  const user = new User({
    username,
    role,
    language,
    ...newPassword(temporaryPassword, saltPrefix),
    temporaryPassword: true,
    active: 1,
    userType: '',
    syncValue: storedSite().krdom,
    userKey: randomId(),
  });
  await change(user, {});
  return user;
}

export const mustChangePassword = (user: User): boolean => user.get('temporaryPassword') === true;

export const changePassword = (user: User, password: string): Promise<void> =>
  change(user, { ...newPassword(password), temporaryPassword: false });

export const changeSecurityQuestion = (user: User, question: number, answer: string): Promise<void> =>
  change(user, { secretQuestion: String(question), secretAnswer: hashAnswer(answer) });

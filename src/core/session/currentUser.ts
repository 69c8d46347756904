import { type User, Users } from '../storage/models/User';

/**
 * Brings a user's record up to what is stored of her now: a sync may have replaced it, under another id, since it was
 * read. Gives false when she is no longer among the users.
 */
export async function bringUpToDate(user: User): Promise<boolean> {
  const users = await Users.fetchCollection();
  const { userKey, username } = user.attributes;
  const isSame = (other?: User) =>
    userKey && other?.get('userKey') ? other.get('userKey') === userKey : other?.get('username') === username;
  const stored = [users.get(user.id), ...users.models].find(isSame);
  if (stored) user.clear().set(stored.attributes);
  return stored !== undefined;
}

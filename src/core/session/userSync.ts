import { QV } from '@/application';
import { Transmission, type Transmissions } from '../storage/models/Transmission';
import { User, Users } from '../storage/models/User';
import type { TransmissionRecord } from '../transmit/types';
import { webService } from '../transmit/WebService';
import { randomId } from './digests';
import { isTrainer } from './modes';
import { security } from './security';

const METHOD = 'transmitUsers';

type UserFields = { userKey: string; updated?: number; [field: string]: unknown };

const isChanged = (user: User): boolean => !user.get('userKey') || user.get('updated') !== user.get('synced');

/** A user that came about without the back end gets the name under which both will know it. */
async function nameUser(user: User): Promise<void> {
  if (!user.get('userKey')) await user.save({ userKey: randomId(), updated: new Date().getTime() });
}

/**
 * What the device takes over of a user that the back end describes. The record's id is the device's own, and what
 * the back end leaves open stays as it is known here, so that nobody is locked out by an incomplete answer.
 */
export function takenOver({ id, ...fields }: UserFields): UserFields {
  const given = Object.entries(fields).filter(([, value]) => (value ?? '') !== '');
  const { password, salt, ...others } = Object.fromEntries(given) as UserFields;
  const updated = fields.updated ?? 0;
  return { ...others, ...(password ? { password, salt } : {}), updated, synced: updated };
}

/** Takes over what the back end knows, except where the device has a later change. */
async function storeUsers(received: UserFields[]): Promise<void> {
  const stored = await Users.fetchCollection();
  for (const fields of received.map(takenOver)) {
    const user = stored.findWhere({ userKey: fields.userKey }) ?? new User();
    if ((user.get('updated') ?? 0) <= fields.updated!) await user.save(fields);
  }
  await security.refresh();
}

/** Hands the users changed here to the back end and takes over the changes of other devices. */
export async function syncUsers(): Promise<void> {
  if (isTrainer()) return;
  const changed = (await Users.fetchCollection()).filter(isChanged);
  for (const user of changed) await nameUser(user);
  const sent = changed.map((user) => {
    const { id, synced, ...fields } = user.toJSON();
    return fields;
  });
  await storeUsers(await webService().syncUsers(sent));
}

/**
 * The queue's record that has the users synced, to be stored with their change. Each change has its own, since
 * a sync that is under way may have read the users before it.
 */
export const syncRequest = (): Transmission[] =>
  isTrainer() ? [] : [new Transmission({ method: METHOD, params: '{}', created: new Date().getTime() })];

QV.Transmit[METHOD] = async function (this: Transmissions, { id }: TransmissionRecord): Promise<void> {
  await syncUsers();
  await this.destroy(id);
};

Users.prototype.syncUsers = syncUsers;

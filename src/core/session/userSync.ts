import { QV } from '@/application';
import { ActionQueue } from '@/dataaccess/ActionQueue';
import { inTurn } from '../inTurn';
import { Logger } from '../log/Logger';
import { Transmission, type Transmissions } from '../storage/models/Transmission';
import { User, Users } from '../storage/models/User';
import type { TransmissionRecord } from '../transmit/types';
import { webService } from '../transmit/WebService';
import { randomId } from './digests';
import { isTrainer } from './modes';
import { security } from './security';

const logger = new Logger('userSync');
const METHOD = 'transmitUsers';
const syncs = new ActionQueue();

type UserFields = { userKey: string; updated?: number; [field: string]: unknown };

const isChanged = (user: User): boolean => user.get('updated') !== user.get('synced');

/**
 * Users who came about without the service, or with another sync, get the name under which both will know them. One
 * whom the service knows already must not become a second user.
 */
async function nameUsers(): Promise<void> {
  const readUnnamed = async () => (await Users.fetchCollection()).filter((user) => !user.get('userKey'));
  if ((await readUnnamed()).length === 0) return;
  const known = await webService().syncUsers([]);
  await inTurn(async () => {
    for (const user of await readUnnamed()) {
      const same = known.find(({ username }) => username === user.get('username'));
      await user.save({ userKey: same?.userKey ?? randomId(), updated: new Date().getTime() });
    }
  });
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

/**
 * Takes over what the back end knows, except where the device has a later change that the back end lacks. Otherwise
 * times say nothing: they come from two clocks.
 */
async function storeUsers(received: UserFields[]): Promise<void> {
  const stored = await Users.fetchCollection();
  for (const fields of received.filter((user) => user?.userKey).map(takenOver)) {
    const user = stored.findWhere({ userKey: fields.userKey }) ?? new User();
    if (isChanged(user) && (user.get('updated') ?? 0) > fields.updated!) continue;
    if (user.set(fields) && user.get('username')) await user.save();
    else logger.error(`User ${fields.userKey} makes no sense and is left out`);
  }
}

async function exchangeUsers(): Promise<void> {
  await nameUsers();
  const sent = (await Users.fetchCollection()).filter(isChanged).map((user) => {
    const { id, ...fields } = user.toJSON();
    return fields;
  });
  const received = await webService().syncUsers(sent);
  await inTurn(() => storeUsers(received));
  await security.refresh();
}

/**
 * Hands the users changed here to the back end and takes over the changes of other devices. One sync waits for the
 * other, or the older answer could be stored last.
 */
export async function syncUsers(): Promise<void> {
  if (!isTrainer()) await syncs.run(exchangeUsers);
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

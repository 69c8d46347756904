import { createHmac } from 'node:crypto';
import { hashPassword, newSalt } from '../src/core/session/digests';
import { syncProcedures } from '../src/Tev_Core/common/tessivo/syncProcedures';
import type { Fault, Fields, UserFields } from './types';

/** What a person needs to try the app with a new server. */
export const firstTry = { setupCode: '12345678', sitePassword: '2468', participantPassword: '1357' };

const site = {
  krdom: 'DOM.1001',
  site_id: 'DOM.1001',
  siteCode: '1001',
  countryCode: 'US',
};

const subject = {
  krpt: 'PT.1001.001',
  subject_id: '1001-001',
  subject_number: '001',
  initials: 'AB',
  site_code: '1001',
  phase: 100,
  custom10: '1',
};

/** A stored procedure answers with text; an empty collection list is a sync that brings nothing new. */
const standardProcedures: Record<string, string> = {
  ...Object.fromEntries(
    Object.values(syncProcedures).map(({ handheld }) => [handheld, '<CustomSync></CustomSync>']),
  ),
  Tev_SiteRolloutSyncSQLV1: '<CustomSync updateNeeded="0"></CustomSync>',
  RZ_GetCountryCodeByKrDom: site.countryCode,
};

function user(userKey: string, username: string, role: string, password: string, fields: Fields): UserFields {
  const salt = newSalt();
  return {
    userKey,
    updated: 0,
    username,
    role,
    salt,
    password: hashPassword(password, salt),
    language: 'en-US',
    active: 1,
    ...fields,
  };
}

/** Everything the stand-in back end knows: one site with its people, and what devices have sent. */
export class Study {
  readonly site = site;
  readonly subject: Fields = { ...subject };
  readonly users = new Map<string, UserFields>();
  readonly forms = new Map<string, Fields>();
  readonly logs: Fields[] = [];
  readonly procedureCalls: Fields[] = [];
  readonly procedures = new Map(Object.entries(standardProcedures));
  readonly faults: Fault[] = [];
  away = false;

  constructor() {
    this.saveUser(
      user('site-1', 'Site User', 'site', firstTry.sitePassword, { syncValue: site.krdom, userType: '' }),
    );
    this.saveUser(
      user('participant-1', subject.subject_id, 'subject', firstTry.participantPassword, {
        syncValue: subject.krpt,
        userType: '',
        temporaryPassword: true,
      }),
    );
  }

  /** Times of two clocks are compared only where a change was made without knowing the one that is stored. */
  saveUser({ synced, ...fields }: UserFields): void {
    const known = this.users.get(fields.userKey);
    if (!known || synced === known.updated || fields.updated >= known.updated) {
      this.users.set(fields.userKey, fields);
    }
  }

  /** The same installation gets the same device id each time it asks, and keeps it when the server restarts. */
  deviceId(installation: string): string {
    return `MVX-${createHmac('sha256', 'device').update(installation).digest('hex').slice(0, 12)}`;
  }

  token(deviceId: string, secret: string): string {
    return createHmac('sha256', secret).update(deviceId).digest('hex');
  }

  /** The fault that hits a request, if any; it is used up by that. */
  nextFault(path: string): Fault | undefined {
    const fault = this.faults.find((entry) => path.startsWith(entry.path ?? '/') && entry.times !== 0);
    if (fault?.times !== undefined) fault.times -= 1;
    return fault;
  }

  /** What arrived, in the order of arrival. Nobody needs the users' secrets for looking at it. */
  received(): Fields {
    return {
      forms: [...this.forms.values()],
      users: [...this.users.values()].map(({ password, salt, secretAnswer, ...user }) => user),
      logs: this.logs,
      procedureCalls: this.procedureCalls,
      subject: this.subject,
    };
  }
}

/*
 * Answers a device's requests to a study through operations kept in a table by method and path.
 * Activation is let in by the environment secret and hands out a device id with a token; the other
 * operations, the status apart, check that token before they touch the study. They read and change
 * the `Study` that comes with the call. A failed check throws a `Refusal` with the HTTP status, so
 * nothing after it runs.
 */
import type { IncomingHttpHeaders } from 'node:http';
import { settings } from '../src/settings';
import { Refusal } from './http';
import { firstTry, type Study } from './Study';
import type { UserFields } from './types';

interface Call {
  study: Study;
  body: any;
  headers: IncomingHttpHeaders;
}

type Operation = (call: Call) => unknown;

/**
 * Text, as in `QV.ServiceErr`; it tells an unknown setup code from a plain 404.
 */
const SUBJECT_NOT_FOUND = '6';

/** Before it is set up, a device knows no more than the secret of its environment. */
function checkStudySecret({ headers }: Call): void {
  const [, encoded = ''] = /^Basic (.+)$/.exec(headers.authorization ?? '') ?? [];
  // Takes what stands between the first and second colon: `a:b:c` gives `b`, so the secret must
  // hold no colon.
  const [, secret] = Buffer.from(encoded, 'base64').toString('utf8').split(':');
  if (secret !== settings.environmentSecret) throw new Refusal(401);
}

function checkDevice({ study, headers }: Call): string {
  // The id ends at the first dot and the token takes the rest, so a device id must hold no dot.
  const [, deviceId = '', token = ''] = /^Bearer ([^.]+)\.(.+)$/.exec(headers.authorization ?? '') ?? [];
  if (token !== study.token(deviceId, settings.environmentSecret)) throw new Refusal(401);
  return deviceId;
}

function activate(call: Call): unknown {
  checkStudySecret(call);
  const { study, body } = call;
  if (typeof body.installation !== 'string' || !body.installation) throw new Refusal(400);
  if (body.setupCode !== firstTry.setupCode) throw new Refusal(404, SUBJECT_NOT_FOUND);
  const deviceId = study.deviceId(body.installation);
  return {
    deviceId,
    token: `${deviceId}.${study.token(deviceId, settings.environmentSecret)}`,
    site: study.site,
    subject: { ...study.subject, device_id: deviceId },
    users: [...study.users.values()],
  };
}

/** Takes the users changed on the device and gives all of the site's. */
function syncUsers(call: Call): unknown {
  checkDevice(call);
  if (!Array.isArray(call.body.users)) throw new Refusal(400);
  for (const user of call.body.users as UserFields[]) {
    // Users are checked one at a time: those before a malformed one have already gone to
    // `saveUser` when the 400 is thrown.
    if (!user?.userKey || typeof user.updated !== 'number') throw new Refusal(400);
    call.study.saveUser(user);
  }
  return { users: [...call.study.users.values()] };
}

/** A form may arrive again when its confirmation was lost; it is kept once. */
function takeForm(call: Call): unknown {
  const sender = checkDevice(call);
  const { formId, form, answers } = call.body;
  if (typeof formId !== 'string' || !formId || !form || !Array.isArray(answers)) throw new Refusal(400);
  const { forms, subject } = call.study;
  if (!forms.has(formId)) {
    forms.set(formId, { formId, sender, form, answers });
    // Only a form's first arrival moves the phase. If A sets 10, B sets 20 and A comes again, the
    // phase stays 20. A form for another `krpt` is kept but leaves the subject alone.
    if (form.phase !== undefined && form.krpt === subject.krpt) {
      Object.assign(subject, { phase: form.phase, phaseStartDateTZOffset: form.phaseStartDateTZOffset });
    }
  }
  return { formId };
}

function takeLogs(call: Call): unknown {
  const sender = checkDevice(call);
  if (!Array.isArray(call.body.logs)) throw new Refusal(400);
  // `sender` comes last, so it replaces a field of that name in the entry.
  call.study.logs.push(...call.body.logs.map((entry: object) => ({ ...entry, sender })));
  return { taken: call.body.logs.length };
}

function runStoredProcedure(call: Call): string {
  checkDevice(call);
  const { StoredProc, Params } = call.body;
  const answer = call.study.procedures.get(StoredProc);
  // Compared with undefined because an empty text is a valid answer.
  if (answer === undefined) throw new Refusal(404);
  call.study.procedureCalls.push({ StoredProc, Params });
  return answer;
}

function giveSite(call: Call): unknown {
  checkDevice(call);
  return call.study.site;
}

/** What the web service offers, by method and path. An operation that gives text answers with plain text. */
export const operations: Record<string, Operation | undefined> = {
  'GET /api/status': () => ({ status: 'ok', time: new Date().toISOString() }),
  'POST /api/activations': activate,
  'GET /api/site': giveSite,
  'POST /api/users': syncUsers,
  'POST /api/forms': takeForm,
  'POST /api/logs': takeLogs,
  'POST /OQAPI/GetDataClin': runStoredProcedure,
  'POST /OQAPI/getDataClin': runStoredProcedure,
};

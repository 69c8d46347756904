/*
 * Answers HTTP requests for the app: handle checks host and origin, then picks the control paths,
 * a service operation or a file. Requests share one Study, which a reset replaces by a new one. A
 * Refusal thrown on the way ends as its status and a JSON error code, any other failure as a
 * logged 500.
 */
import {
  createServer as createHttpServer,
  type IncomingMessage,
  type Server,
  type ServerResponse,
} from 'node:http';
import { setTimeout as pause } from 'node:timers/promises';
import { allowOrigin, isKnownHost, Refusal, readJson, send, sendJson } from './http';
import { Study } from './Study';
import { operations } from './service';
import { sendFile } from './staticFiles';
import type { Fault } from './types';

interface Options {
  /** The folder of the built app. */
  root?: string;
}

interface Control {
  /** Forgets everything, the faults included. */
  reset?: boolean;
  /** True breaks every connection to the service until it is false again. */
  away?: boolean;
  fault?: Fault;
  /** Answer texts by stored procedure. */
  procedures?: Record<string, string>;
}

/**
 * URL resolves plain dot segments before the decoding: "/../a" becomes "/a", but "/..%2fa" comes
 * out as "/../a", so the result may still hold them. What can't be parsed or decoded, such as
 * "/%", gives 400.
 */
function pathOf({ url = '/' }: IncomingMessage): string {
  try {
    return decodeURIComponent(new URL(url, 'http://localhost').pathname);
  } catch {
    throw new Refusal(400);
  }
}

/**
 * A stand-in for the study's service, which also serves the app. Tests steer it through "/control" and look at
 * what arrived through "/received".
 */
export function createServer({ root = 'dist' }: Options = {}): Server {
  let study = new Study();

  function control({ reset, away, fault, procedures = {} }: Control): void {
    if (typeof procedures !== 'object' || procedures === null) throw new Refusal(400);
    // Comes first, so that one order can reset the study and give the new one a fault.
    if (reset) study = new Study();
    if (away !== undefined) study.away = away;
    if (fault) study.faults.push(fault);
    for (const [name, answer] of Object.entries(procedures)) study.procedures.set(name, answer);
  }

  async function serve(
    request: IncomingMessage,
    response: ServerResponse,
    operationKey: string,
    path: string,
  ) {
    const operation = operations[operationKey];
    // Kept through the awaits below, so that a reset in the meantime doesn't switch this request
    // to the new study.
    const current = study;
    if (!operation) throw new Refusal(path.startsWith('/api/') ? 404 : 405);
    const fault = current.nextFault(path);
    if (current.away || fault?.mode === 'cutBefore') return void request.socket.destroy();
    if (fault?.mode === 'status') throw new Refusal(fault.status ?? 500);
    if (fault?.mode === 'nonsense') {
      return send(response, 200, 'text/html', '<!DOCTYPE html><title>Welcome to our network</title>');
    }
    // The operation has run by the time "slow" or "cutAfter" takes effect: what it did stands,
    // though the answer comes late or not at all. "cutBefore" stops ahead of it.
    const answer = operation({ study: current, body: await readJson(request), headers: request.headers });
    if (fault?.mode === 'slow') await pause(fault.delay ?? 1000);
    if (fault?.mode === 'cutAfter') return void request.socket.destroy();
    if (typeof answer === 'string') send(response, 200, 'text/plain; charset=utf-8', answer);
    else sendJson(response, 200, answer);
  }

  async function handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const path = pathOf(request);
    const key = `${request.method} ${path}`;
    if (!isKnownHost(request)) throw new Refusal(403);
    if (!allowOrigin(request, response)) throw new Refusal(403);
    if (request.method === 'OPTIONS') return void response.writeHead(204).end();
    // Answered ahead of serve, so this path and "/control" work while "away" is true, and use up
    // no fault.
    if (key === 'GET /received') return sendJson(response, 200, study.received());
    if (key === 'POST /control') {
      control(await readJson(request));
      return sendJson(response, 200, {});
    }
    if (key in operations || /^\/(api|OQAPI)\//.test(path)) return serve(request, response, key, path);
    return sendFile(request, response, root, path);
  }

  return createHttpServer((request, response) => {
    handle(request, response).catch((failure: unknown) => {
      const refusal = failure instanceof Refusal ? failure : new Refusal(500);
      if (!(failure instanceof Refusal)) console.error(failure);
      if (!response.headersSent) sendJson(response, refusal.status, { errorCode: refusal.code });
    });
  });
}

import type { IncomingMessage, ServerResponse } from 'node:http';
import { isIP } from 'node:net';

/** An answer other than success; `code` is the service's own error code. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code = '',
  ) {
    super(`${status} ${code}`);
  }
}

const LOCAL_ORIGIN = /^https?:\/\/([\w-]+\.)*(localhost|127\.0\.0\.1)(:\d+)?$/;

/** Asked for under a foreign name, which somebody has pointed at this machine, the server doesn't answer. */
export function isKnownHost({ headers }: IncomingMessage): boolean {
  const name = (headers.host ?? '').replace(/:\d+$/, '');
  return /^([\w-]+\.)*localhost$/.test(name) || isIP(name.replace(/^\[|\]$/g, '')) > 0;
}

/** The app's page may come from another host of this machine, never from elsewhere. */
export function allowOrigin(request: IncomingMessage, response: ServerResponse): boolean {
  const { origin } = request.headers;
  if (!origin) return true;
  if (!LOCAL_ORIGIN.test(origin)) return false;
  response.setHeader('Access-Control-Allow-Origin', origin);
  response.setHeader('Access-Control-Allow-Headers', 'Authorization, Content-Type');
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST');
  response.setHeader('Vary', 'Origin');
  return true;
}

/** The record that a request brings; one without a body brings an empty one. */
export async function readJson(request: IncomingMessage): Promise<any> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk as Buffer);
  const record = parse(Buffer.concat(chunks).toString('utf8') || '{}');
  if (typeof record !== 'object' || record === null) throw new Refusal(400);
  return record;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function send(response: ServerResponse, status: number, type: string, body: string | Buffer): void {
  response.writeHead(status, { 'Content-Type': type, 'Cache-Control': 'no-store' }).end(body);
}

export const sendJson = (response: ServerResponse, status: number, value: unknown): void =>
  send(response, status, 'application/json; charset=utf-8', JSON.stringify(value, null, 2));

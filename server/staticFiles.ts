/*
 * Serves the files of one folder over HTTP, preferring a `.gz` copy beside the file when the
 * request accepts gzip. What can't be read is refused with 404.
 */
import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, resolve, sep } from 'node:path';
import { Refusal, send } from './http';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
};

/** Sends a file of the built app, compressed where the build has a copy that the browser takes. */
export async function sendFile(
  request: IncomingMessage,
  response: ServerResponse,
  root: string,
  path: string,
): Promise<void> {
  const folder = resolve(root);
  const file = join(folder, path.endsWith('/') ? `${path}index.html` : path);
  // `join` has resolved any `..` by now. The separator matters: without it, folder `/srv/app`
  // would also let `/srv/app2/x` through.
  if (!file.startsWith(folder + sep)) throw new Refusal(404);
  const takesCompressed = /\bgzip\b/.test(String(request.headers['accept-encoding']));
  // A missing copy is no error: it gives undefined, and the plain file is read instead.
  const compressed = takesCompressed && (await readFile(`${file}.gz`).catch(() => undefined));
  const content =
    compressed ||
    (await readFile(file).catch(() => {
      throw new Refusal(404);
    }));
  if (compressed) response.setHeader('Content-Encoding', 'gzip');
  // Set for both variants, so that a cache keeps them apart.
  response.setHeader('Vary', 'Accept-Encoding');
  send(response, 200, types[extname(file)] ?? 'application/octet-stream', content);
}

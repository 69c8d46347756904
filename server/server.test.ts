/*
 * Sends requests to a running service and checks the status for odd paths, foreign hosts and
 * foreign origins, then what "/received" gives away and which control orders are refused. One
 * service is shared by the tests and stopped at the end.
 */
import { mkdtemp, writeFile } from 'node:fs/promises';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { startService } from './testService';

let service: Awaited<ReturnType<typeof startService>>;

beforeAll(async () => {
  const folder = await mkdtemp(join(tmpdir(), 'app-'));
  // Lies beside the "dist" folder that is given as root, so a 200 for either path to it would mean
  // that a file from outside the root was sent.
  await writeFile(join(folder, 'secret.txt'), 'secret');
  service = await startService({ root: join(folder, 'dist') });
});
afterAll(() => service.stop());

/** A path just as given, which `fetch` would tidy up first. */
const get = (path: string, headers = {}) =>
  new Promise<number | undefined>((resolve, reject) => {
    request(service.url, { path, headers }, (response) => resolve(response.resume().statusCode))
      .on('error', reject)
      .end();
  });

it.each([
  ['/../secret.txt', {}, 404],
  ['/..%2fsecret.txt', {}, 404],
  ['/%', {}, 400],
  ['///', {}, 400],
  ['/received', { Host: 'rebound.example.com' }, 403],
  ['/received', { Host: 'dev.localhost:3000' }, 200],
  ['/received', { Origin: 'http://localhost:5173' }, 200],
  ['/received', { Origin: 'http://dev.localhost:3000' }, 200],
  ['/received', { Origin: 'https://localhost.example.com' }, 403],
])('answers %s from %j with %d', async (path, headers, status) => {
  expect(await get(path, headers)).toBe(status);
});

it('shows what arrived without the secrets of users, and refuses an order that is no record', async () => {
  const { users } = await service.received();
  expect(users[1]).toMatchObject({ username: '1001-001' });
  expect(JSON.stringify(users)).not.toMatch(/"(password|salt|secretAnswer)"/);
  // The first is no record at all; the second is one, but its null "procedures" has the type
  // "object" too and needs a check of its own.
  for (const nonsense of [null, { procedures: null }]) {
    expect((await service.control(nonsense as any)).status).toBe(400);
  }
});

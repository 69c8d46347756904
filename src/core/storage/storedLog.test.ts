import { expect, it, vi } from 'vitest';
import { Logger } from '../log/Logger';
import { dataAccess, Logs } from '.';

/** Milliseconds that a busy machine may take; the test goes on as soon as it sees what it waits for. */
const PATIENCE = 60_000;

it('stores log entries, and lets the oldest go', { timeout: 2 * PATIENCE }, async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  await dataAccess.wipe();
  await dataAccess.open();
  const logger = new Logger('Test');
  for (let n = 1; n <= 1500; n++) logger.info(`entry ${n}`);
  logger.debug('not kept');
  await vi.waitFor(async () => expect(await new Logs().fetch()).toHaveLength(1500), PATIENCE);
  for (let n = 1501; n <= 2600; n++) logger.info(`entry ${n}`);
  await vi.waitFor(async () => {
    const messages = (await new Logs().fetch()).map(({ message }: { message: string }) => message);
    expect([messages.length, messages.at(0), messages.at(-1)]).toEqual([2000, 'entry 601', 'entry 2600']);
  }, PATIENCE);
});

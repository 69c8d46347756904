import { Logger } from '../log/Logger';
import { Ruvex } from '../rules';
import { transmitAll } from './queue';
import { transmitLogs } from './transmitLogs';

const logger = new Logger('transmit');

/** What can't be sent stays stored, so a rule's later steps run whatever becomes of the sending. */
for (const [name, send] of Object.entries({ transmitAll, transmitLogs })) {
  Ruvex.action(name, async () => {
    await send().catch((failure: unknown) => logger.error(`${name} failed`, failure));
  });
}

import { Logger } from '../log/Logger';
import { Ruvex } from '../rules';
import { LONGEST_WAIT, withinTime } from '../withinTime';
import { transmitAll } from './queue';
import { transmitLogs } from './transmitLogs';

const logger = new Logger('transmit');

/** What can't be sent stays stored, so a rule's later steps run whatever becomes of the sending, and soon. */
const steps: Record<string, () => Promise<unknown>> = { transmitAll, transmitLogs };
for (const [name, send] of Object.entries(steps)) {
  Ruvex.action(name, async () => {
    await withinTime(LONGEST_WAIT, send()).catch((failure: unknown) =>
      logger.error(`${name} failed`, failure),
    );
  });
}

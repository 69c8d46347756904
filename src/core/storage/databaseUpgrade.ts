import { QV } from '@/application';
import { Logger } from '../log/Logger';
import { settle } from '../rules/settle';
import { Dashboard } from './models/Dashboard';
import { DatabaseVersion, DatabaseVersions } from './models/DatabaseVersion';
import { Subject } from './models/Subject';
import { collectionOf } from './stores';

type Step = (typeof QV.CoreDBUpgrade)[number];

const logger = new Logger('DatabaseUpgrade');

async function hasRecords(): Promise<boolean> {
  const counts = await Promise.all([Subject, Dashboard].map((model) => collectionOf(model).count()));
  return counts.some((count) => count > 0);
}

/** A step takes no argument and gives a promise, or takes the callback that it calls at its end. */
function run({ upgradeFunction }: Step): unknown {
  if (upgradeFunction.length === 0) return upgradeFunction();
  return settle((_input, done) => upgradeFunction(done), undefined, undefined);
}

/**
 * Brings stored records up to the form that this release expects. A failed step is tried again at the next
 * start, with those after it; the app starts all the same.
 */
export async function upgradeRecords(): Promise<void> {
  const steps = [...QV.CoreDBUpgrade].sort((a, b) => a.version - b.version);
  const version = (await DatabaseVersions.fetchCollection()).at(0) ?? new DatabaseVersion({ version: 0 });
  if (version.isNew() && !(await hasRecords())) {
    await version.save({ version: steps.at(-1)?.version ?? QV.coreDbVersion });
    return;
  }
  for (const step of steps.filter((candidate) => candidate.version > version.get('version'))) {
    try {
      await run(step);
      await version.save({ version: step.version });
    } catch (error) {
      logger.error(`Upgrade ${step.version} of the stored records failed`, error);
      return;
    }
  }
}

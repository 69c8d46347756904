/*
 * Replaces function names that have moved with stubs, as soon as it is imported. Each stub logs
 * the invocations to use instead and returns a rejected promise.
 */
import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';

const logger = new Logger('DEPRECIATED_FUNCTIONALITY');

/** Takes a name over from older study code: a call is refused and told where the function now lives. */
function refuse(table: Record<string, unknown>, name: string, ...invocations: string[]): void {
  const expected = invocations.map((invocation) => `"${invocation}"`).join('\nor ');
  // Overwrites whatever the table holds under this name.
  table[name] = () => {
    logger.error(
      `Expected Invocations: ${expected}.\nThis reference has been removed in Varonel 2.5, please update.`,
    );
    // The rejection carries no reason; the details are only in the log.
    return Promise.reject();
  };
}

refuse(
  QV.Utilities,
  'navigateToScreen',
  'QV.Branching.Helpers.navigateToScreen(screenID)',
  "import BranchHelpers from 'core/branching/branchingHeleprs'; ... BranchHelpers.navigateToScreen(screenID)",
  "import {navigateToScreen} from  'Tev_Core/common/branching/branchingHelpers'; ... navigateToScreen(screenID)",
);

/**
 * `utility` is the member of `Tev` and `module` the file name; they are kept apart because they
 * can differ in case, as for `deviceStatusUtils`.
 */
const moved: Array<
  [table: Record<string, unknown>, name: string, utility: string, module: string, args: string]
> = [
  [QV.Utilities, 'getCollection', 'CollectionModelUtils', 'CollectionModelUtils', 'collectionName'],
  [QV.Utilities, 'getCollections', 'CollectionModelUtils', 'CollectionModelUtils', 'collectionNames'],
  [QV.Utilities, 'dateDiffInDays', 'DateTimeUtils', 'DateTimeUtils', 'date1, date2, useAbsolute'],
  [QV.Utilities, 'isTrainer', 'DeviceStatusUtils', 'deviceStatusUtils', ''],
  [QV.Utilities, 'isScreenshotMode', 'DeviceStatusUtils', 'deviceStatusUtils', ''],
  [QV.DynamicText, 'format', 'DateTimeUtils', 'DateTimeUtils', 'date, format'],
  [QV.DynamicText, 'formatDate', 'DateTimeUtils', 'DateTimeUtils', 'date'],
  [QV.DynamicText, 'formatTime', 'DateTimeUtils', 'DateTimeUtils', 'date'],
];

// For `isTrainer` this yields `Tev.DeviceStatusUtils.isTrainer();` and an import from
// `deviceStatusUtils`.
for (const [table, name, utility, module, args] of moved) {
  refuse(
    table,
    name,
    `Tev.${utility}.${name}(${args});`,
    `import {${name}} from 'Tev_Core/common/utilities/${module}'; ... ${name}(${args});`,
  );
}

import { QV } from '@/application';
import { Logger } from '@/core/log/Logger';
import { Tev } from '../Tev';

const logger = new Logger('obfuscatorReservedNamesGenerator');

/**
 * For developers whose build shortens names: the registered names that its list of reserved names lacks. They put
 * the build's configuration into the global `obfuscator` and call this from the console.
 */
export function generateObfuscatorReservedNames(): string[] | undefined {
  const { obfuscator } = globalThis as { obfuscator?: any };
  if (!obfuscator) {
    logger.error('obfuscator is undefined');
    return undefined;
  }
  const reserved: string[] | undefined = obfuscator.default?.options?.reservedNames;
  if (!reserved) {
    logger.error(
      `Missing path to reserved names on obfuscator. Expected default.options.reservedNames:  ${JSON.stringify(obfuscator)}`,
    );
    return undefined;
  }
  const names = [...Object.keys(QV.Collection), ...Object.keys(QV.Model)]
    .filter((name) => !reserved.includes(name))
    .sort();
  logger.info(JSON.stringify(names).replaceAll('"', "'").replaceAll(',', ',\n'));
  return names;
}

Tev.generateObfuscatorReservedNames = generateObfuscatorReservedNames;

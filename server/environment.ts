import { existsSync } from 'node:fs';

/**
 * The back end takes its settings from the same files as the build of the app, the most particular first. Imported
 * before all else.
 */
for (const file of ['.env.production.local', '.env.production', '.env.local', '.env']) {
  if (existsSync(file)) process.loadEnvFile(file);
}

import { existsSync } from 'node:fs';

/** The back end takes its settings from the same file as the build of the app. Imported before all else. */
if (existsSync('.env')) process.loadEnvFile('.env');

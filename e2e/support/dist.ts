import { resolve } from 'node:path';

/** Where the browser tests build the app. */
export const DIST = resolve(process.env.OUT_DIR ?? 'dist');

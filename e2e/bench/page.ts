import { fileURLToPath } from 'node:url';
import { build } from 'vite';

const root = fileURLToPath(new URL('../..', import.meta.url));

/** A module of this folder as one script that a page can run. */
export async function bundle(file: string): Promise<string> {
  const built = await build({
    root,
    configFile: false,
    logLevel: 'warn',
    resolve: { alias: { '@': `${root}src` } },
    build: { write: false, lib: { entry: `${root}e2e/bench/${file}`, formats: ['iife'], name: 'bench' } },
  });
  const [{ output }] = built as Array<{ output: Array<{ code: string }> }>;
  return output[0].code;
}

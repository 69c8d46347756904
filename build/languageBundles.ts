import { readdirSync, readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import type { Plugin } from 'vite';
import { parseCommentedJson } from '../src/core/parseCommentedJson.ts';
import type { BundleRecord } from '../src/core/text/types.ts';
import { standInBundles } from './standInBundles.ts';

const moduleId = 'virtual:language-bundles';

export const parseBundle = (text: string): BundleRecord => parseCommentedJson(text);

function readBundle(path: string): BundleRecord {
  try {
    return parseBundle(readFileSync(path, 'utf8'));
  } catch (error) {
    throw new Error(`Language bundle ${path} can't be read`, { cause: error });
  }
}

/** The bundle files below a folder, with their paths from the root. */
const filesIn = (root: string, folder: string): string[] =>
  readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
    .map((file) => `${folder}/${file.replaceAll('\\', '/')}`)
    .filter((file) => /\/nls\/.*\.json$/.test(file));

/** "studyStrings.CORE.en_US.json" is the bundle "CORE" of its pair; one outside a pair's folder has no pair. */
const bundleName = (file: string): string =>
  basename(file).replace(/^studyStrings\.|(\.[a-z]{2}_[A-Z]{2})?\.json$/g, '');

/**
 * The bundles without a module of their own come in runs: each run goes through all language pairs and takes the
 * bundles that it names, in its order, from each.
 */
function sharedFiles(root: string): string[] {
  const runs: string[][] = JSON.parse(readFileSync(join(root, 'resources/bundleOrder.json'), 'utf8'));
  const place = (file: string) => {
    const run = runs.findIndex((names) => names.includes(bundleName(file)));
    if (run < 0) throw new Error(`resources/bundleOrder.json doesn't name the bundle of ${file}`);
    return { file, run, pair: dirname(file), inPair: runs[run].indexOf(bundleName(file)) };
  };
  return filesIn(root, 'resources')
    .map(place)
    .sort((a, b) => a.run - b.run || a.pair.localeCompare(b.pair, 'en') || a.inPair - b.inPair)
    .map(({ file }) => file);
}

/** All bundle files in the order of their registration. */
export function bundleFiles(root: string): string[] {
  return [...sharedFiles(root), ...filesIn(root, 'src').sort()];
}

export function readBundles(root: string): BundleRecord[] {
  return bundleFiles(root).map((file) => readBundle(join(root, file)));
}

/** A browser reads a record faster as JSON in a text than written out as code. */
function registration(bundle: BundleRecord): string {
  return `register('${JSON.stringify(bundle).replace(/[\\']/g, '\\$&')}');`;
}

export function registrationScript(bundles: BundleRecord[]): string {
  return [
    "import { strings } from '@/core/text';",
    'const register = (bundle) => strings.addLanguageResources(JSON.parse(bundle));',
    ...bundles.map(registration),
  ].join('\n');
}

/**
 * Joins all language bundles into the module "virtual:language-bundles", which registers them when imported.
 * The environment variable STAND_IN_LANGUAGES adds that many made-up languages, to measure the app's start with.
 */
export function languageBundles(): Plugin {
  let root = process.cwd();
  return {
    name: 'language-bundles',
    configResolved(config) {
      root = config.root;
    },
    resolveId: (id) => (id === moduleId ? `\0${moduleId}` : undefined),
    load(id) {
      if (id !== `\0${moduleId}`) return;
      for (const file of bundleFiles(root)) this.addWatchFile(join(root, file));
      const bundles = readBundles(root);
      return registrationScript([
        ...bundles,
        ...standInBundles(bundles, Number(process.env.STAND_IN_LANGUAGES ?? 0)),
      ]);
    },
  };
}

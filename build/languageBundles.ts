import { readdirSync, readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import _ from 'underscore';
import type { Plugin, ResolvedConfig } from 'vite';
import { parseCommentedJson } from '../src/core/parseCommentedJson.ts';
import type { BundleRecord } from '../src/core/text/types.ts';

const moduleId = 'virtual:language-bundles';
const FILE = 'languages.json';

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

/** The language in which the app can start at once. */
const isFirst = ({ language, locale }: BundleRecord): boolean =>
  !language || `${language}-${locale}` === 'en-US';

/** The bundles with a second part: one file with the texts and date labels of all other languages. */
export function pack(records: BundleRecord[]) {
  const parts: Buffer[] = [];
  let end = 0;
  const bundles = records.map((record) => {
    const { resources, dates, ...head } = record;
    const tables = _.omit({ resources, dates }, _.isUndefined);
    if (isFirst(record) || _.isEmpty(tables)) return record;
    const part = Buffer.from(JSON.stringify(tables));
    parts.push(part);
    const start = end;
    end += part.length;
    return { ...head, late: { fields: Object.keys(tables), start, end } };
  });
  return { bundles, tables: Buffer.concat(parts) };
}

/**
 * Gives the app all language bundles as the module "virtual:language-bundles". The texts of
 * most languages lie in a file of their own, which the browser fetches in its spare time: they hardly delay the start.
 * The environment variable LANGUAGES narrows them to some pairs, to measure that.
 */
export function languageBundles(): Plugin {
  let config: ResolvedConfig;
  const wanted = process.env.LANGUAGES?.split(' ');
  const isWanted = ({ language, locale }: BundleRecord): boolean =>
    !wanted || !language || wanted.includes(`${language}-${locale}`);
  return {
    name: 'language-bundles',
    configResolved(resolved) {
      config = resolved;
    },
    resolveId: (id) => (id === moduleId ? `\0${moduleId}` : undefined),
    load(id) {
      if (id !== `\0${moduleId}`) return;
      for (const file of bundleFiles(config.root)) this.addWatchFile(join(config.root, file));
      const { bundles, tables } = pack(readBundles(config.root).filter(isWanted));
      const file =
        config.command === 'serve'
          ? JSON.stringify(`data:application/json;base64,${tables.toString('base64')}`)
          : `import.meta.ROLLUP_FILE_URL_${this.emitFile({ type: 'asset', name: FILE, source: tables })}`;
      const text = JSON.stringify(bundles).replace(/[\\']/g, '\\$&');
      return `export const bundles = JSON.parse('${text}');
        export const loadTables = async () => new Uint8Array(await (await fetch(${file})).arrayBuffer());`;
    },
    transformIndexHtml(_page, { bundle = {} }) {
      const file = Object.values(bundle).find(
        (output) => output.type === 'asset' && output.names.includes(FILE),
      );
      if (!file) return [];
      // The browser doesn't fetch it for this link, but the service worker finds all of the app's files in the page.
      const attrs = { rel: 'alternate', type: 'application/json', href: `${config.base}${file.fileName}` };
      return [{ tag: 'link', attrs, injectTo: 'head' }];
    },
  };
}

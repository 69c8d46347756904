import { bundles, loadTables } from 'virtual:language-bundles';
import { strings } from './core/text';

const decoder = new TextDecoder();
let tables: Uint8Array | undefined;
let loading: Promise<void> | undefined;

const size = Math.max(0, ...bundles.map(({ late }) => late?.end ?? 0));

async function load(): Promise<void> {
  const file = await loadTables();
  // A network's own sign-in page answers any request with success.
  if (file.length !== size) throw new Error(`The file of texts has ${file.length} bytes in place of ${size}`);
  tables = file;
}

/**
 * Every language bundle of the app is registered before the app starts, whether the study uses it or not. Most texts
 * lie in a file of their own, which is fetched when a language is used or once the first screen is there.
 */
for (const { late, ...record } of bundles) {
  if (late) {
    let read: any;
    const { fields, start, end } = late;
    for (const field of fields) {
      const get = () => {
        if (tables) read ??= JSON.parse(decoder.decode(tables.subarray(start, end)));
        return read?.[field];
      };
      Object.defineProperty(record, field, { get });
    }
  }
  strings.addLanguageResources(record);
}

strings.fetchTexts = () => {
  loading ??= load().catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
};

import { RecordSet } from './RecordSet';
import type { Store, StoreOptions } from './types';

interface Plugin {
  create(options: StoreOptions): Store;
  supported: boolean;
}

const plugins: Record<string, Plugin> = {};

function firstSupported(): Plugin {
  if (Object.keys(plugins).length === 0) throw new Error('DABL: No plugins found.');
  const supported = Object.values(plugins).find((plugin) => plugin.supported);
  if (!supported) throw new Error('DABL: No supported plugins found.');
  return supported;
}

function choosePlugin(prefer: StoreOptions['prefer'] = []): Plugin {
  const preferred = [prefer].flat().find((name) => plugins[name]?.supported);
  return preferred === undefined ? firstSupported() : plugins[preferred];
}

/** Makes a store, one named database, with the preferred plug-in that this web view supports. */
export function DABL(options: StoreOptions = {}): Store {
  const store = choosePlugin(options.prefer).create(options);
  for (const member of ['database', 'size', 'version'] as const) {
    if (member in options) store[member] = options[member];
  }
  return store;
}

DABL.VERSION = '0.1.0';
DABL.RecordSet = RecordSet;
DABL.plugins = plugins;

/** Registers a kind of store. Whether the web view supports it is tested here, once. */
DABL.plugin = (name: string, factory: (options: StoreOptions) => Store, isSupported: () => unknown): void => {
  const create = (options: StoreOptions): Store => {
    options.name ||= 'DEFAULT';
    return Object.assign(factory(options), { name: options.name, plugin: name });
  };
  plugins[name] = { create, supported: Boolean(isSupported()) };
};

/** Made by the build from the bundle files. */
declare module 'virtual:language-bundles' {
  /** Some bundles have tables that come later: where they lie, as JSON, in the file that holds those of all. */
  type StoredBundle = import('./core/text/types').BundleRecord & {
    late?: { fields: string[]; start: number; end: number };
  };
  export const bundles: StoredBundle[];
  export const loadTables: () => Promise<Uint8Array>;
}

import { createHash } from 'node:crypto';
import type { Plugin } from 'vite';

/**
 * Writes into the built page, behind the path of each script, style and text file, the hash of what it holds. It is
 * for the service worker: in the browser's own attribute it would keep the app from starting where a file is altered
 * on its way.
 */
export const fileHashes = (): Plugin => ({
  name: 'file-hashes',
  generateBundle: {
    // Other plugins still change the files before.
    order: 'post',
    handler(_options, bundle) {
      const page = bundle['index.html'];
      if (page?.type !== 'asset') return;
      page.source = String(page.source).replace(/(?:src|href)="\/([^"]+)"/g, (link, path) => {
        const file = bundle[path];
        if (!file) return link;
        const content = file.type === 'chunk' ? file.code : file.source;
        return `${link} data-integrity="sha384-${createHash('sha384').update(content).digest('base64')}"`;
      });
    },
  },
});

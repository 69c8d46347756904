import { createHash } from 'node:crypto';
import type { Plugin } from 'vite';

/** Writes into the built page, behind the path of each script, style and text file, the hash of what it holds. */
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
        return `${link} integrity="sha384-${createHash('sha384').update(content).digest('base64')}"`;
      });
    },
  },
});

import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Plugin } from 'vite';

/** Lays a compressed copy beside each file of the built app that gains by it, for the server to send. */
export const compressedFiles = (): Plugin => ({
  name: 'compressed-files',
  writeBundle({ dir = '' }, bundle) {
    for (const output of Object.values(bundle)) {
      if (!/\.(js|css|json|html)$/.test(output.fileName)) continue;
      const content = output.type === 'chunk' ? output.code : output.source;
      writeFileSync(join(dir, `${output.fileName}.gz`), gzipSync(content, { level: 9 }));
    }
  },
});

import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { compressedFiles } from './build/compressedFiles.ts';
import { fileHashes } from './build/fileHashes.ts';
import { languageBundles } from './build/languageBundles.ts';

export default defineConfig({
  plugins: [languageBundles(), fileHashes(), compressedFiles()],
  envPrefix: ['VITE_', 'PORT'],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    target: 'es2022',
    // Views, models and widgets are told apart by the names of their classes.
    rolldownOptions: {
      input: ['index.html', 'src/serviceWorker.ts'],
      output: {
        keepNames: true,
        // The browser asks for the service worker by name, and lets it serve the folder that it lies in.
        entryFileNames: ({ name }) => (name === 'serviceWorker' ? '[name].js' : 'assets/[name]-[hash].js'),
      },
    },
    chunkSizeWarningLimit: 8000,
  },
  server: { port: 5173 },
});

import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { languageBundles } from './build/languageBundles.ts';

export default defineConfig({
  plugins: [languageBundles()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  build: {
    target: 'es2022',
    // Views, models and widgets are told apart by the names of their classes.
    rolldownOptions: { output: { keepNames: true } },
    chunkSizeWarningLimit: 8000,
  },
  server: { port: 5173 },
});

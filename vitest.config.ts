import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';
import { languageBundles } from './build/languageBundles.ts';

/** These set the time zone, which belongs to a whole process. */
const inOtherZones = [
  'src/core/dates/dates.test.ts',
  'src/core/widgets/hiddenTypes.test.ts',
  'src/Tev_Core/common/utilities/DateTimeUtils.test.ts',
  'src/trial/handheld/STUDY/schedules.test.ts',
];

export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  // The start of a run looks through all of the app's imports, which include the module that this makes.
  plugins: [languageBundles()],
  test: {
    environment: 'jsdom',
    silent: 'passed-only',
    setupFiles: ['src/testSetup.ts'],
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          pool: 'vmThreads',
          include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'build/**/*.test.ts'],
          exclude: inOtherZones,
        },
      },
      { extends: true, test: { name: 'zones', pool: 'forks', include: inOtherZones } },
    ],
  },
});

import { playwright } from '@vitest/browser-playwright';
import { defineConfig, mergeConfig } from 'vitest/config';
import { findChromium } from './scripts/install.mjs';
import vite from './vite.config.ts';

process.env.WORLDS = ''; // the back end keeps the worlds of tests in memory
const executablePath = findChromium();

/** Two kinds of tests: `*.test.ts` in Node, `*.browser.test.tsx` in a real Chromium. */
export default mergeConfig(
  vite,
  defineConfig({
    test: {
      silent: 'passed-only',
      testTimeout: 60_000,
      setupFiles: './vitest.setup.ts',
      expect: { poll: { timeout: 15_000 } },
      projects: [
        {
          extends: true,
          test: { name: 'unit', include: ['{src,dev,art}/**/*.test.ts'], exclude: ['**/*.browser.test.*'] },
        },
        {
          extends: true,
          test: {
            name: 'browser',
            retry: process.env.CI ? 2 : 0,
            include: ['{src,dev}/**/*.browser.test.{ts,tsx}'],
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({ launchOptions: { executablePath } }),
              instances: [{ browser: 'chromium', viewport: { width: 360, height: 800 } }],
            },
          },
        },
      ],
    },
  }),
);

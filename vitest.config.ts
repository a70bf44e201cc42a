import { playwright } from '@vitest/browser-playwright';
import { defineConfig, mergeConfig } from 'vitest/config';
import { findChromium } from './scripts/install.mjs';
import vite from './vite.config.ts';

process.env.WORLDS = ''; // the back end keeps the worlds of tests in memory
const executablePath = findChromium();
/** Far from Beijing and from Greenwich: a time that is taken for another zone's is wrong by many hours. */
const timezoneId = 'America/Los_Angeles';
const browserTests = ['{src,dev}/**/*.browser.test.{ts,tsx}'];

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
          test: {
            name: 'unit',
            include: ['{src,dev,art}/**/*.test.ts'],
            exclude: ['**/*.browser.test.*'],
            env: { TZ: timezoneId },
          },
        },
        {
          extends: true,
          // Vitest names them by their whole paths, which Vite reads as patterns: in "pemvo (1)" it would find none, and
          // load pages anew for each package that it meets.
          optimizeDeps: { entries: browserTests },
          test: {
            name: 'browser',
            retry: process.env.CI ? 2 : 0,
            include: browserTests,
            browser: {
              enabled: true,
              headless: true,
              screenshotFailures: false,
              provider: playwright({ launchOptions: { executablePath }, contextOptions: { timezoneId } }),
              instances: [{ browser: 'chromium', viewport: { width: 360, height: 800 } }],
            },
          },
        },
      ],
    },
  }),
);

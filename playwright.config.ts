import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/install.mjs';

// Several runs at once don't clear away each other's files. Playwright's workers inherit the first one's number.
process.env.JOURNEYS_RUN ??= String(process.pid);

/** Journeys: people's roads through the running app, on a phone of the usual size. */
export default defineConfig<{ isAndroid: boolean }>({
  testDir: 'journeys',
  testMatch: '*.test.ts',
  fullyParallel: true,
  // Journeys mostly wait.
  workers: '125%',
  timeout: 300_000,
  // A busy machine can stall a page for longer than a finger would wait. What needed a second try is listed as flaky.
  retries: process.env.CI ? 2 : 0,
  reporter: 'list',
  outputDir: `test-results/${process.env.JOURNEYS_RUN}`,
  use: {
    baseURL: process.env.APP_ADDRESS,
    viewport: { width: 360, height: 800 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findChromium() },
  },
  // Some go the same road once more inside the Android host, where requests, pictures and videos take other ways.
  projects: [{ name: 'browser' }, { name: 'android', grep: /@android/, use: { isAndroid: true } }],
  webServer: {
    command: 'node journeys/server.mjs',
    cwd: import.meta.dirname,
    gracefulShutdown: { signal: 'SIGTERM', timeout: 2000 },
    wait: { stdout: /(?<app_address>http:\S+)/ },
  },
});

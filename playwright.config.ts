import { defineConfig } from '@playwright/test';

/** Journeys: people's roads through the running app, on a phone of the usual size. */
export default defineConfig({
  testDir: 'journeys',
  testMatch: '*.test.ts',
  fullyParallel: true,
  // The launch alone takes four seconds by design.
  expect: { timeout: 20_000 },
  timeout: 90_000,
  reporter: 'list',
  outputDir: 'test-results',
  use: {
    baseURL: process.env.APP_ADDRESS,
    viewport: { width: 360, height: 800 },
    isMobile: true,
    hasTouch: true,
    deviceScaleFactor: 2,
    locale: 'zh-CN',
    trace: 'retain-on-failure',
    launchOptions: { executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' },
  },
  webServer: {
    command: 'node journeys/server.mjs',
    wait: { stdout: /(?<app_address>http:\S+)/ },
  },
});

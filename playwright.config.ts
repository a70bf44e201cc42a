import { defineConfig } from '@playwright/test';

/** Journeys: people's roads through the running app, on a phone of the usual size. */
export default defineConfig({
  testDir: 'journeys',
  testMatch: '*.test.ts',
  fullyParallel: true,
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
  // A server of their own, which keeps its worlds in memory. It tells on which port it found room.
  webServer: {
    command: 'npx vite --bypass-lock',
    env: { WORLDS: '', FORCE_COLOR: '0' },
    wait: { stdout: /(?<app_address>http:\/\/localhost:\d+\/)/ },
  },
});

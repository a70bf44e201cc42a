/*
 * Runs the `*.look.ts` files with the journeys' settings, in a window whose SIZE, such as 360x800,
 * must be given.
 */
import { defineConfig } from '@playwright/test';
import journeys from '../../playwright.config.ts';

const [width, height] = process.env.SIZE!.split('x').map(Number);

export default defineConfig(journeys, {
  testDir: '.',
  testMatch: '*.look.ts',
  outputDir: '../../test-results/look-failures',
  timeout: 60_000,
  retries: 1,
  reporter: process.stdout.isTTY ? 'line' : 'dot',
  use: { viewport: { width, height } },
});

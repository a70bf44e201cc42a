// The journeys' own server. It builds the app as it is in development and serves that: pages open quickly, and nobody's
// edits reach a journey under way. Worlds live in memory.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build, preview } from 'vite';

// Measurements ask for React as it ships; its development half takes several times as long.
const isMeasured = process.argv.includes('--measured');
process.env.NODE_ENV = isMeasured ? 'production' : 'development';
process.env.WORLDS = '';
process.env.VITE_WECHAT_ID = 'wx0123456789abcdef'; // as a release has one
if (!isMeasured) process.env.VITE_FRAMES = '20';
const outDir = mkdtempSync(join(tmpdir(), 'journeys-'));
process.on('SIGTERM', () => {
  rmSync(outDir, { recursive: true });
  process.exit();
});
await build({
  mode: 'test',
  define: isMeasured ? { 'import.meta.env.DEV': 'true' } : {},
  logLevel: 'error',
  build: {
    outDir,
    minify: false,
    cssMinify: true, // with the prefixes that older browsers need
    // These pages share modules with the app, which mustn't start there: each stays a file of its own.
    rolldownOptions: { input: ['index.html', 'dev/phone.html', 'dev/kit.html'], output: { codeSplitting: true } },
  },
});
const server = await preview({ build: { outDir } });
console.log(server.resolvedUrls.local[0]);

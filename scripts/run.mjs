// Runs a TypeScript file in Node: node scripts/run.mjs <file> [arguments]
// It is bundled like the app, so that measured times are those of the app.
import { mkdtempSync, rmSync } from 'node:fs';
import { resolve } from 'node:path';
import { build } from 'vite';

process.argv.splice(1, 1);
process.setSourceMapsEnabled(true);
const outDir = mkdtempSync(resolve('node_modules/.run-'));
process.on('exit', () => rmSync(outDir, { recursive: true }));
try {
  const output = { entryFileNames: 'main.mjs' };
  const ssr = resolve(process.argv[1]);
  await build({
    configFile: false,
    logLevel: 'error',
    build: { ssr, outDir, copyPublicDir: false, sourcemap: 'inline', rolldownOptions: { output } },
  });
  await import(`${outDir}/main.mjs`);
} catch (error) {
  console.error(error.stack);
  process.exit(1); // also when a browser or a server is still open
}

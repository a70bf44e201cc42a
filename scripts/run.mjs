// Runs a TypeScript file in Node: node scripts/run.mjs <file> [arguments]
import { resolve } from 'node:path';
import { runnerImport } from 'vite';

process.argv.splice(1, 1);
try {
  await runnerImport(resolve(process.argv[1]), { configFile: false, logLevel: 'error' });
} catch (error) {
  console.error(error.stack.replace(/\n.*node_modules.*/g, '')); // only lines of our own
  process.exitCode = 1;
}

// npm run bench: measures what `*.bench.ts` files measure, one after the other. npm run bench -- cards: only those.
import { readdirSync } from 'node:fs';
import { run } from './install.mjs';

const wanted = process.argv[2] ?? '';
const files = ['src', 'dev', 'journeys'].flatMap((folder) =>
  readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`),
);
for (const file of files.filter((name) => name.endsWith('.bench.ts') && name.includes(wanted)).sort()) {
  console.log(`\n── ${file}`);
  run('node', 'scripts/run.mjs', file);
}

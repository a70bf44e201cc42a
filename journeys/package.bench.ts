// How much people load before the app is on their phone: the built app by kind of file, packed as Android packages are.
import { readdirSync, readFileSync, rmSync } from 'node:fs';
import { extname } from 'node:path';
import { deflateRawSync } from 'node:zlib';
import { build } from 'vite';

const outDir = 'node_modules/.package';
await build({ mode: 'test', logLevel: 'error', build: { outDir } });
const sizes: Record<string, { files: number; MB: number }> = {};
for (const entry of readdirSync(outDir, { recursive: true, withFileTypes: true })) {
  if (!entry.isFile()) continue;
  const file = readFileSync(`${entry.parentPath}/${entry.name}`);
  const packed = Math.min(file.length, deflateRawSync(file, { level: 9 }).length) / 1024 ** 2;
  for (const kind of [extname(entry.name), 'all']) {
    sizes[kind] ??= { files: 0, MB: 0 };
    sizes[kind].files++;
    sizes[kind].MB += packed;
  }
}
rmSync(outDir, { recursive: true });
console.table(
  Object.fromEntries(
    Object.entries(sizes)
      .sort(([, a], [, b]) => b.MB - a.MB)
      .map(([kind, { files, MB }]) => [kind, { files, MB: Number(MB.toFixed(2)) }]),
  ),
);

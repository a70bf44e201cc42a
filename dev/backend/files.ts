import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { extname, resolve, sep } from 'node:path';
import type { World } from './areas/index.ts';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.mp3': 'audio/mpeg',
  '.mp4': 'video/mp4',
};

/** Posters draw pictures into canvases, which only works when their server allows it. */
const headers = (type = 'application/octet-stream') => ({
  'content-type': type,
  'access-control-allow-origin': '*',
  'x-content-type-options': 'nosniff',
});

/** A file of one folder. The picture host's sizes in the query change nothing: every picture comes as it is. */
export async function sendFile(folder: string, path: string): Promise<Response> {
  const file = resolve(folder, decodeURIComponent(path));
  if (!file.startsWith(resolve(folder) + sep)) return new Response(null, { status: 404 });
  return readFile(file).then(
    (content) => new Response(content, { headers: headers(types[extname(file)]) }),
    () => new Response(null, { status: 404 }),
  );
}

/** Keeps what a user uploaded. `file` is the address from which everybody gets it back. */
export async function keepUpload(world: World, home: string, file: Blob): Promise<{ key: string; file: string }> {
  const key = randomUUID();
  world.uploads[key] = { type: file.type, base64: Buffer.from(await file.arrayBuffer()).toString('base64') };
  return { key, file: `${home}/cdn/uploads/${key}` };
}

export function sendUpload(world: World, key: string): Response {
  const upload = Object.hasOwn(world.uploads, key) ? world.uploads[key] : undefined;
  if (!upload) return new Response(null, { status: 404 });
  // Only a picture is shown as what its sender says it is; anything else could be a page that runs at this origin.
  const isPicture = /^image\/(png|jpeg|webp|gif)$/.test(upload.type);
  return new Response(Buffer.from(upload.base64, 'base64'), { headers: headers(isPicture ? upload.type : undefined) });
}

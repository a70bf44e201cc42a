import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { extname, resolve, sep } from 'node:path';
import type { World } from '../areas/index.ts';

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
  '.m3u8': 'application/vnd.apple.mpegurl',
  '.m4s': 'video/iso.segment',
};

/** Posters draw pictures into canvases, which only works when their server allows it. */
const headers = (type = 'application/octet-stream') => ({
  'content-type': type,
  'access-control-allow-origin': '*',
  'x-content-type-options': 'nosniff',
});

/**
 * A file of one folder. The picture host's sizes in the query change nothing: every picture comes as it is. Players seek in
 * a video by asking for a part of it.
 */
export async function sendFile(folder: string, path: string, range: string | null = null): Promise<Response> {
  const file = resolve(folder, decodeURIComponent(path));
  if (!file.startsWith(resolve(folder) + sep)) return new Response(null, { status: 404 });
  const content = await readFile(file).catch(() => null);
  if (!content) return new Response(null, { status: 404 });
  const type = headers(types[extname(file)]);
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? [];
  if (from === undefined || Number(from) >= content.length) return new Response(content, { headers: type });
  const part = content.subarray(Number(from), to ? Number(to) + 1 : undefined);
  const contentRange = `bytes ${from}-${Number(from) + part.length - 1}/${content.length}`;
  return new Response(part, { status: 206, headers: { ...type, 'content-range': contentRange } });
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

/*
 * Plays the phone's disk in a Map and its installation in localStorage. A download fills the Map,
 * `install` reads the package from there, writes the new version to storage and reloads the page;
 * a patch is checked and noted for the next start. `installed` is read once when the module loads,
 * so it tells what runs now, while storage tells what the next start begins with.
 */
import { onPhoneMessage } from './phone_messages.ts';
import type { Services } from './services.ts';

/**
 * In development: the phone's disk and its installer, and the service that loads code patches. What is installed stays so
 * over a restart; `{ phone: 'disk', value: false }` fills the disk.
 */
const options = new URLSearchParams(location.search);
/**
 * One entry for each `?phone=`, so that phones on the same origin don't share an installation.
 */
const memory = `installed on ${options.get('phone') ?? ''}`;
const world = `/~${options.get('world') ?? 'main'}`;

type Installed = { version: string; patch: number | null };
const installed: Installed = JSON.parse(localStorage.getItem(memory) ?? '{"version":"1.0.0","patch":null}');
const install = (next: Installed) => localStorage.setItem(memory, JSON.stringify(next));
/**
 * Differs from `installed.patch` between a load and the next start: with 3 running and 4 loaded,
 * `state` answers running 3, next 4.
 */
let nextPatch = installed.patch;

const disk = new Map<string, Blob>();
let hasRoom = true;
onPhoneMessage(({ phone, value }) => {
  if (phone === 'disk') hasRoom = Boolean(value);
});

export const installer: Pick<Services, 'package' | 'patches'> = {
  package: {
    info: async () => ({ name: 'Pemvo', version: installed.version, build: '1' }),
    async download({ url, fileName, headers, signal, onProgress }) {
      const response = await fetch(url, { headers, signal });
      if (!response.ok) throw new Error(`status ${response.status}`);
      // Without the header this is 0, which `onProgress` passes on as an unknown total.
      const total = Number(response.headers.get('content-length') ?? 0);
      const parts: Uint8Array<ArrayBuffer>[] = [];
      let received = 0;
      const reader = (response.body as ReadableStream<Uint8Array<ArrayBuffer>>).getReader();
      for (let next = await reader.read(); !next.done; next = await reader.read()) {
        // Looked at for every chunk, so the disk can fill up midway. The file enters `disk` only
        // after the loop, so a broken download leaves nothing there.
        if (!hasRoom) {
          void reader.cancel();
          throw Object.assign(new Error('no room'), { code: 'diskFull' });
        }
        parts.push(next.value);
        received += next.value.length;
        onProgress(received, total);
      }
      disk.set(fileName, new Blob(parts));
      return fileName;
    },
    async install(path) {
      // A package begins with a line of JSON that names app, signer and version. It has to fit
      // into the first 1000 bytes, as no more is read.
      const [about] = (await disk.get(path)!.slice(0, 1000).text()).split('\n');
      const { app, signer, version } = JSON.parse(about);
      if (app !== 'Pemvo' || signer !== 'Pemvo') throw new Error('not a package of this app');
      // A new package starts without a patch. Storage is written before the reload, because the
      // module reads it again then.
      install({ version, patch: null });
      location.reload();
    },
  },
  patches: {
    state: async () => ({ running: installed.patch, next: nextPatch, failed: [] }),
    async load({ number, url, signature }) {
      const code = await (await fetch(url)).arrayBuffer();
      const key = await (await fetch(`${world}/control/patchKey`, { method: 'POST', body: '[]' })).json();
      const method = { name: 'RSASSA-PKCS1-v1_5', hash: 'SHA-256' };
      const publicKey = await crypto.subtle.importKey('spki', bytesOf(key), method, false, ['verify']);
      // Checked before anything is noted, so a refused patch leaves both `nextPatch` and storage
      // as they were.
      if (!(await crypto.subtle.verify(method, publicKey, bytesOf(signature), code)))
        throw new Error('wrong signature');
      nextPatch = number;
      install({ ...installed, patch: number });
    },
    confirm: async () => {},
  },
};

/**
 * `atob` gives one character for each byte, with codes from 0 to 255.
 */
const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));

import { createVerify } from 'node:crypto';
import { inflateRawSync } from 'node:zlib';
import type { Answers } from './android_host.ts';

type Files = Map<string, Buffer>;

/** Stands for the plugin that keeps patches on the phone, and does what its Java half does. */
export class PatchKeeper {
  /** None is the package's own code. */
  running: string | null = null;
  next: string | null = null;
  /** The app has said that all is well. */
  isReady = false;
  /** There is no room for another patch. */
  isFull = false;
  /** What downloads wait for. */
  line?: Promise<void>;
  private takenBack: string | null = null;
  private readonly patches = new Map<string, Files>();

  constructor(
    private readonly publicKey: string,
    private readonly download: (url: string) => Buffer,
  ) {}

  /** The code that runs, if it isn't the package's own. */
  get files(): Files | undefined {
    return this.patches.get(this.running ?? '');
  }

  /** The phone starts the app. */
  start(): void {
    this.running = this.next;
    this.isReady = false;
  }

  /** The app has had its time to say that all is well. Tells whether it must be loaded anew. */
  timeIsUp(): boolean {
    if (this.isReady || !this.running) return false;
    this.takenBack = this.running;
    this.running = this.next = null;
    return true;
  }

  readonly answers: Answers = {
    'LiveUpdate.getCurrentBundle': () => ({ bundleId: this.running }),
    'LiveUpdate.getNextBundle': () => ({ bundleId: this.next }),
    'LiveUpdate.getDownloadedBundles': () => ({ bundleIds: [...this.patches.keys()] }),
    'LiveUpdate.downloadBundle': async ({ bundleId, url, signature }) => {
      await this.line;
      const zip = this.download(url as string);
      if (this.isFull) throw new Error('write failed: ENOSPC (No space left on device)');
      const isValid = createVerify('sha256')
        .update(zip)
        .verify(this.publicKey, signature as string, 'base64');
      if (!isValid) throw new Error('Signature verification failed.');
      if (this.patches.has(bundleId as string)) throw new Error('Bundle could not be moved.');
      this.patches.set(bundleId as string, unzip(zip));
    },
    'LiveUpdate.deleteBundle': ({ bundleId }) => void this.patches.delete(bundleId as string),
    'LiveUpdate.setNextBundle': ({ bundleId }) => {
      this.next = bundleId as string;
    },
    'LiveUpdate.reset': () => {
      this.next = null;
    },
    'LiveUpdate.ready': () => {
      this.isReady = true;
      for (const id of this.patches.keys()) if (id !== this.running && id !== this.next) this.patches.delete(id);
      const result = { rollback: this.takenBack !== null, previousBundleId: this.takenBack };
      this.takenBack = null;
      return result;
    },
    'Filesystem.readFile': ({ path, directory }) => {
      const [folder, id, name] = (path as string).split('/');
      const file = this.patches.get(id)?.get(name);
      if (directory !== 'DATA' || folder !== '_capacitor_live_update_bundles' || !file) throw new Error('no such file');
      return { data: String(file) };
    },
  };
}

export function unzip(zip: Buffer): Files {
  const files: Files = new Map();
  const end = zip.lastIndexOf('PK\x05\x06');
  let entry = zip.readUInt32LE(end + 16);
  for (let count = zip.readUInt16LE(end + 10); count > 0; count--) {
    const nameEnd = entry + 46 + zip.readUInt16LE(entry + 28);
    const file = zip.readUInt32LE(entry + 42);
    const start = file + 30 + zip.readUInt16LE(file + 26) + zip.readUInt16LE(file + 28);
    const packed = zip.subarray(start, start + zip.readUInt32LE(entry + 20));
    files.set(zip.toString('utf8', entry + 46, nameEnd), inflateRawSync(packed));
    entry = nameEnd;
  }
  return files;
}

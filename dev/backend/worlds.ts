import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { seedWorld, type World } from './areas/index.ts';

/** The worlds by name. Each begins with its first mention and, where there is a folder, lives on in a file. */
export class Worlds {
  private readonly worlds = new Map<string, { world: World; saved: string }>();
  private readonly timer?: NodeJS.Timeout;

  constructor(private readonly folder?: string) {
    if (folder) this.timer = setInterval(() => this.save(), 1000).unref();
  }

  get(name: string): World {
    const known = this.worlds.get(name);
    if (known) return known.world;
    const saved = this.folder && existsSync(this.file(name)) ? readFileSync(this.file(name), 'utf8') : '{}';
    const fresh = seedWorld(name);
    const old = JSON.parse(saved);
    // An area that came after the file was written begins fresh, and so does a world that this back end can't go on with.
    const world = old.format === fresh.format ? { ...fresh, ...old } : fresh;
    this.worlds.set(name, { world, saved });
    return world;
  }

  stop(): void {
    clearInterval(this.timer);
    this.save();
  }

  private save(): void {
    if (!this.folder) return;
    mkdirSync(this.folder, { recursive: true });
    for (const [name, entry] of this.worlds) {
      const now = JSON.stringify(entry.world);
      if (now === entry.saved) continue;
      // Renamed into place: whoever is stopped in the middle leaves no half a world.
      writeFileSync(`${this.file(name)}.new`, now);
      renameSync(`${this.file(name)}.new`, this.file(name));
      entry.saved = now;
    }
  }

  private file = (name: string) => join(this.folder!, `${name}.json`);
}

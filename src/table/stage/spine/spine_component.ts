import { Assets, Container, type DestroyOptions, Matrix, Rectangle, Sprite, Texture } from 'pixi.js';
import { ahead } from '../ahead.ts';
import { durationOf, pose, readAtlas, type SkeletonFile } from './skeleton.ts';

type Loaded = { file: SkeletonFile; textures: Map<string, Texture>; image: string; users: number };

const folder = 'assets/images/gameGd/spine/';
const loading = new Map<string, Promise<Loaded>>();

/** One skeletal animation around its own (0, 0). It moves only when `update` is called, so the table's clock drives it. */
export class SpineComponent extends Container {
  /** Seconds since `play`; it stops at `duration` unless the animation loops. */
  trackTime = 0;
  readonly duration: number;
  private playing = false;
  private looping = false;
  private readonly sprites: Sprite[];

  static async load(name: string): Promise<SpineComponent> {
    return new SpineComponent(await files(name));
  }

  /** Has the effects at hand before they are needed, so that none comes late. */
  static preload(names: readonly string[]): void {
    for (const name of names) files(name).catch(() => {}); // whoever shows it will hear of it
  }

  private constructor(private readonly loaded: Loaded) {
    super();
    loaded.users++;
    this.duration = durationOf(loaded.file, 'animation');
    this.sprites = loaded.file.slots.map(
      ({ blend }) => new Sprite({ anchor: 0.5, alpha: 0, blendMode: blend === 'additive' ? 'add' : 'normal' }),
    );
    this.addChild(...this.sprites);
  }

  /** Starts the animation anew. Before the first time nothing is seen. */
  play({ loop = false } = {}): void {
    this.trackTime = 0;
    this.looping = loop;
    this.playing = true;
    this.show();
  }

  get ended(): boolean {
    return !this.looping && this.trackTime >= this.duration;
  }

  update(seconds: number): void {
    if (!this.playing || this.ended) return;
    this.trackTime += seconds;
    if (!this.looping) this.trackTime = Math.min(this.trackTime, this.duration);
    this.show();
  }

  override destroy(_options?: DestroyOptions): void {
    if (this.destroyed) return;
    this.loaded.users--;
    super.destroy({ children: true });
  }

  private show(): void {
    const { file, textures } = this.loaded;
    const time = this.looping ? this.trackTime % this.duration : this.trackTime;
    for (const [index, { region, width, height, matrix, color }] of pose(file, 'animation', time).entries()) {
      const sprite = this.sprites[index];
      const texture = region && textures.get(region);
      // A changed opacity is cheap, while showing and hiding would make Pixi list the whole table anew.
      sprite.alpha = texture ? color[3] : 0;
      if (!texture) continue;
      const [a, b, c, d, x, y] = matrix;
      const [wide, high] = [width / texture.width, height / texture.height];
      sprite.texture = texture;
      sprite.tint = color.slice(0, 3);
      sprite.setFromMatrix(placed.set(a * wide, b * wide, c * high, d * high, x, y));
    }
  }
}

const placed = new Matrix();

/** Frees the pictures that nobody shows any more. A table calls it when it closes, after its own containers are gone. */
export async function releaseSpines(): Promise<void> {
  for (const [name, promise] of [...loading]) {
    const loaded = await promise.catch(() => undefined);
    if (!loaded || loaded.users || !loading.delete(name)) continue;
    for (const texture of loaded.textures.values()) texture.destroy();
    await Assets.unload(loaded.image);
  }
}

function files(name: string): Promise<Loaded> {
  const known = loading.get(name);
  if (known) return known;
  const loaded = read(name);
  loading.set(name, loaded);
  loaded.catch(() => loading.delete(name)); // the next one tries again
  return loaded;
}

async function read(name: string): Promise<Loaded> {
  const path = folder + name;
  const [file, atlas] = await Promise.all([fetchFile(`${path}.json`), fetchFile(`${path}.atlas`)]);
  const image = path.replace(/[^/]*$/, atlas.trim().split(/\r?\n/)[0]);
  const { source } = await Assets.load<Texture>(image);
  ahead(({ texture }) => source.destroyed || texture.initSource(source));
  const textures = new Map(
    [...readAtlas(atlas)].map(([region, [x, y, width, height]]) => [
      region,
      new Texture({ source, frame: new Rectangle(x, y, width, height) }),
    ]),
  );
  return { file: JSON.parse(file), textures, image, users: 0 };
}

async function fetchFile(path: string): Promise<string> {
  const reply = await fetch(path);
  if (!reply.ok) throw new Error(`${path}: ${reply.status}`);
  return reply.text();
}

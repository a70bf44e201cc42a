import { CanvasSource, ImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import { logger } from '../../common/logger.ts';
import { readAtlas } from './spine/skeleton.ts';

type Named = { path: string; texture: Texture; diameter?: number; draw?: () => HTMLCanvasElement };
const named = new Map<string, Named>();

/**
 * Names a picture that the table needs, at the top of the file that draws it: `const menu = picture('assets/…')`. All of
 * them are loaded before anything is built, so a component has its picture at once.
 */
export const picture = (path: string): Texture => name(path);

/** The same, cut to a circle. */
export const roundPicture = (path: string, diameter: number): Texture => name(path, diameter);

/** The same for one that is drawn by code and looks alike wherever it is shown. */
export const ownPicture = (label: string, w: number, h: number, draw: Draw): Texture =>
  name(label, undefined, () => drawOn(w, h, draw));

function name(path: string, diameter?: number, draw?: Named['draw']): Texture {
  const key = `${path} ${diameter}`;
  const texture = named.get(key)?.texture ?? new Texture({ label: path, frame: new Rectangle() });
  named.set(key, { path, diameter, texture, draw });
  return texture;
}

const width = 2048;
const gap = 4; // Smaller copies of the sheet mix neighbouring pixels.

/**
 * Puts all small pictures on one sheet, so that the whole table is drawn in a few strokes. Returns what frees them. A
 * missing picture leaves a gap, and the table still opens.
 */
export async function loadPictures(): Promise<() => void> {
  const loaded = await Promise.all(
    [...named.values()].map(async (one) => ({ ...one, image: one.draw?.() ?? (await load(one.path)) })),
  );
  const there = loaded.flatMap(({ image, texture, diameter }) =>
    image ? { image, texture, diameter, w: diameter ?? image.width, h: diameter ?? image.height } : [],
  );
  const isLarge = ({ w, h }: { w: number; h: number }) => Math.min(w, h) > 500;
  const sources: TextureSource[] = [];
  const use = (texture: Texture, canvas: HTMLCanvasElement, frame: [x: number, y: number, w: number, h: number]) => {
    let source = sources.find(({ resource }) => resource === canvas);
    if (!source) {
      source = new CanvasSource({ resource: canvas, autoGenerateMipmaps: true });
      sources.push(source);
    }
    texture.source = source;
    texture.frame.copyFrom(new Rectangle(...frame));
    texture.update();
  };

  for (const { image, texture, w, h } of there.filter(isLarge)) {
    const canvas = newCanvas(w, h);
    canvas.getContext('2d')!.drawImage(image, 0, 0);
    use(texture, canvas, [0, 0, w, h]);
  }

  const small = there.filter((one) => !isLarge(one)).sort((a, b) => b.h - a.h);
  const places = shelve(small);
  const sheet = newCanvas(width, places.height);
  const context = sheet.getContext('2d')!;
  small.forEach(({ image, texture, diameter, w, h }, i) => {
    const [x, y] = places.at[i];
    context.save();
    if (diameter) {
      context.beginPath();
      context.arc(x + w / 2, y + h / 2, w / 2, 0, 2 * Math.PI);
      context.clip();
    }
    context.drawImage(image, x, y, w, h);
    context.restore();
    use(texture, sheet, [x, y, w, h]);
  });

  return () => {
    for (const { texture } of there) if (sources.includes(texture.source)) texture.source = Texture.EMPTY.source;
    for (const source of sources) source.destroy();
  };
}

async function load(path: string): Promise<HTMLImageElement | undefined> {
  const image = new Image();
  image.src = path;
  try {
    await image.decode();
    return image;
  } catch (cause) {
    logger.error(`[table] ${path}: `, cause);
  }
}

/** Lays pictures in rows, given the highest first. */
function shelve(pictures: { w: number; h: number }[]) {
  let [x, y, row] = [0, 0, 0];
  const at = pictures.map(({ w, h }) => {
    if (x + w > width) [x, y, row] = [0, y + row + gap, 0];
    const place: [number, number] = [x, y];
    x += w + gap;
    row = Math.max(row, h);
    return place;
  });
  return { at, height: y + row + gap };
}

function newCanvas(w: number, h: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  [canvas.width, canvas.height] = [w, h];
  return canvas;
}

/** The frames of an atlas by name, and what frees them. */
export async function loadAtlas(path: string): Promise<{ frames: Map<string, Texture>; free: () => void }> {
  const [atlas, image] = await Promise.all([
    fetch(path).then((reply) => reply.text()),
    load(path.replace(/atlas$/, 'png')),
  ]);
  const source = new ImageSource({ resource: image, autoGenerateMipmaps: true });
  const frames = [...readAtlas(atlas)].map(
    ([name, [x, y, w, h]]) => [name, new Texture({ source, frame: new Rectangle(x, y, w, h) })] as const,
  );
  return { frames: new Map(frames), free: () => source.destroy() };
}

type Draw = (context: CanvasRenderingContext2D) => void;

/** A picture drawn by code, for boxes and the like. It goes with the component that it was made for. */
export const drawn = (w: number, h: number, draw: Draw): Texture =>
  new Texture({ source: new CanvasSource({ resource: drawOn(w, h, draw), autoGenerateMipmaps: true }) });

function drawOn(w: number, h: number, draw: Draw): HTMLCanvasElement {
  const canvas = newCanvas(Math.ceil(w), Math.ceil(h));
  draw(canvas.getContext('2d')!);
  return canvas;
}

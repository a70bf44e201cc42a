import { ImageSource, Rectangle, Texture } from 'pixi.js';
import { logger } from '../../common/logger.ts';
import { readAtlas } from './spine/skeleton.ts';
import { loadGlyphs, type TextLook, write } from './text.ts';

type Draw = (context: CanvasRenderingContext2D) => void;
type Named = { texture: Texture; load: () => Promise<Part | undefined> };
/** Something to be drawn, with its size in the world. */
type Part = { w: number; h: number; draw: Draw };

const named = new Map<string, Named>();

/**
 * Names a picture that the table needs, at the top of the file that draws it: `const menu = picture('assets/…')`. All of
 * them are loaded before anything is built, so a component has its picture at once.
 */
export const picture = (path: string): Texture =>
  name(path, async () => {
    const image = await load(path);
    return image && { w: image.width, h: image.height, draw: (context) => context.drawImage(image, 0, 0) };
  });

/** The same, cut to a circle. */
export const roundPicture = (path: string, diameter: number): Texture =>
  name(path, async () => {
    const image = await load(path);
    const draw: Draw = (context) => {
      context.beginPath();
      context.arc(diameter / 2, diameter / 2, diameter / 2, 0, 2 * Math.PI);
      context.clip();
      context.drawImage(image!, 0, 0, diameter, diameter);
    };
    return image && { w: diameter, h: diameter, draw };
  });

/** The same for one that is drawn by code and looks alike wherever it is shown; `words` is what it writes. */
export const ownPicture = (label: string, w: number, h: number, draw: Draw, words = ''): Texture =>
  name(label, async () => {
    if (words) await loadGlyphs(words);
    return { w, h, draw };
  });

/** Words that are always the same and must be there in the very frame that shows them. */
export function wordPicture(text: string, look: TextLook): Texture {
  const lines = text.split('\n');
  const { size, lineHeight = size * 1.15 } = look;
  const [w, h] = [size * lines[0].length + 4, lineHeight * lines.length];
  const draw: Draw = (context) => write(context, text, { ...look, lineHeight }, w / 2, h / 2);
  return ownPicture(`${Object.values(look).join(' ')}/${text}.words`, w, h, draw, text);
}

function name(label: string, load: Named['load']): Texture {
  const texture = named.get(label)?.texture ?? new Texture({ label, frame: new Rectangle() });
  named.set(label, { texture, load });
  return texture;
}

/**
 * How many pixels of the screen a unit of the world has. Pictures are brought to their size on the screen once, which is
 * quicker and looks better than to shrink them in every frame.
 */
let density = 1;

/** A length in the world, stretched to whole pixels of the screen. */
export const wholePixels = (length: number): number => Math.ceil(length * density) / density;

/** How many tables have asked for the pictures. */
let tables = 0;

const width = 2048;
const gap = 4; // neighbours must not show at the edges

/**
 * Puts all small pictures on one sheet, so that the whole table is drawn in a few strokes. Returns what frees them. A
 * missing picture leaves a gap, and the table still opens.
 */
export async function loadPictures(pixelsPerUnit: number): Promise<() => void> {
  density = pixelsPerUnit;
  const table = ++tables;
  const all = await Promise.all(
    [...named.values()].map(async ({ texture, load }) => ({ texture, part: await load() })),
  );
  if (table !== tables) return () => {}; // this one was left meanwhile, and the next one has the pictures
  const there = all.flatMap(({ texture, part }) => (part ? { texture, ...part } : []));
  const sources: ImageSource[] = [];
  const use = (texture: Texture, source: ImageSource, frame: [x: number, y: number, w: number, h: number]) => {
    texture.source = source;
    texture.frame.copyFrom(new Rectangle(...frame));
    texture.update();
  };

  // Grounds are stretched over the table: they keep all that they have.
  const isLarge = ({ w, h }: Part) => Math.min(w, h) > 500;
  for (const { texture, w, h, draw } of there.filter(isLarge)) {
    sources.push(paint(w, h, draw, 1));
    use(texture, sources.at(-1)!, [0, 0, w, h]);
  }

  const small = there.filter((part) => !isLarge(part)).sort((a, b) => b.h - a.h);
  const { at, height } = shelve(small);
  const sheet = paint(width, height, (context) => {
    small.forEach(({ draw }, i) => {
      context.save();
      context.translate(...at[i]);
      draw(context);
      context.restore();
    });
  });
  sources.push(sheet);
  small.forEach(({ texture, w, h }, i) => {
    use(texture, sheet, [...at[i], w, h]);
  });

  return () => {
    for (const { texture } of there)
      if (sources.includes(texture.source as ImageSource)) texture.source = Texture.EMPTY.source;
    for (const source of sources) source.destroy();
  };
}

/** Has the browser get and decode them already, and keeps nothing of it. */
export const fetchPictures = () => Promise.all([...named.values()].map(({ load }) => load()));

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

/** Paints with the density of the screen. Whoever uses the result counts in units of the world all the same. */
function paint(w: number, h: number, draw: Draw, resolution = density): ImageSource {
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(w * resolution);
  canvas.height = Math.ceil(h * resolution);
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  context.scale(resolution, resolution);
  draw(context);
  return new ImageSource({ resource: canvas as unknown as ImageBitmap, resolution });
}

/** Card pictures have twice the pixels that a card needs where the world is shown at its full size. */
const atlasDensity = 0.7;

/** The frames of an atlas by name, and what frees them. */
export async function loadAtlas(
  path: string,
  pixelsPerUnit: number,
): Promise<{ frames: Map<string, Texture>; free: () => void }> {
  const [atlas, image] = await Promise.all([
    fetch(path).then((reply) => reply.text()),
    load(path.replace(/atlas$/, 'png')),
  ]);
  const regions = [...readAtlas(atlas)];
  // With blank cards nobody can play: the table had better be opened again.
  if (!image || !regions.length) throw new Error(`${path}: the cards are missing`);
  const { width, height } = image;
  const source = paint(width, height, (context) => context.drawImage(image, 0, 0), pixelsPerUnit * atlasDensity);
  const frames = regions.map(
    ([name, [x, y, w, h]]) => [name, new Texture({ source, frame: new Rectangle(x, y, w, h) })] as const,
  );
  return { frames: new Map(frames), free: () => source.destroy() };
}

/** A picture drawn by code, for boxes and the like. It goes with the component that it was made for. */
export const drawn = (w: number, h: number, draw: Draw): Texture => new Texture({ source: paint(w, h, draw) });

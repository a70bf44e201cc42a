/**
 * Skeletal animations without their pictures: which picture stands where at a moment. The files speak of bones with y
 * upwards and angles against the clock; everything here does too, and only the last step turns to the screen's y.
 */
type Curve = 'stepped' | number[];
type Key = {
  time?: number;
  curve?: Curve;
  value?: number;
  x?: number;
  y?: number;
  color?: string;
  name?: string | null;
};
type Timelines = Record<
  string,
  Partial<Record<'rotate' | 'translate' | 'scale' | 'shear' | 'rgba' | 'attachment', Key[]>>
>;
type Placed = { x?: number; y?: number; rotation?: number; scaleX?: number; scaleY?: number };
type Bone = Placed & { name: string; parent?: string; shearX?: number; shearY?: number };
type Slot = { name: string; bone: string; attachment?: string; color?: string; blend?: string };
export type Attachment = Placed & { path?: string; width: number; height: number };
export type SkeletonFile = {
  bones: Bone[];
  slots: Slot[];
  skins: { name: string; attachments: Record<string, Record<string, Attachment>> }[];
  animations: Record<string, { bones?: Timelines; slots?: Timelines }>;
};

/** Columns of a transformation: x and y axis, then the place. */
export type Matrix = [a: number, b: number, c: number, d: number, x: number, y: number];
export type PosedSlot = {
  region: string | undefined;
  width: number;
  height: number;
  matrix: Matrix;
  /** Red, green, blue and opacity, 0 to 1 */
  color: number[];
};

/** The length of an animation: the time of its last key. */
export function durationOf({ animations }: SkeletonFile, name: string): number {
  const { bones = {}, slots = {} } = animations[name];
  const keys = [bones, slots].flatMap(Object.values).flatMap((timelines) => Object.values(timelines).flat() as Key[]);
  return Math.max(0, ...keys.map((key) => key.time ?? 0));
}

/** Every slot of the skeleton, in drawing order, as it stands `time` seconds into the animation. */
export function pose({ bones, slots, skins, animations }: SkeletonFile, animation: string, time: number): PosedSlot[] {
  const { bones: boneTimelines = {}, slots: slotTimelines = {} } = animations[animation];
  const world = new Map<string, Matrix>();
  for (const bone of bones) {
    const { rotate, translate, scale, shear } = boneTimelines[bone.name] ?? {};
    const [turned] = valuesAt(rotate, time, (key) => [key.value ?? 0]) ?? [0];
    const [x, y] = valuesAt(translate, time, (key) => [key.x ?? 0, key.y ?? 0]) ?? [0, 0];
    const [scaleX, scaleY] = valuesAt(scale, time, (key) => [key.x ?? 1, key.y ?? 1]) ?? [1, 1];
    const [shearX, shearY] = valuesAt(shear, time, (key) => [key.x ?? 0, key.y ?? 0]) ?? [0, 0];
    const local = toMatrix(
      {
        x: (bone.x ?? 0) + x,
        y: (bone.y ?? 0) + y,
        rotation: (bone.rotation ?? 0) + turned,
        scaleX: (bone.scaleX ?? 1) * scaleX,
        scaleY: (bone.scaleY ?? 1) * scaleY,
      },
      (bone.shearX ?? 0) + shearX,
      (bone.shearY ?? 0) + shearY,
    );
    world.set(bone.name, bone.parent ? multiply(world.get(bone.parent)!, local) : local);
  }
  return slots.map((slot) => {
    const { rgba, attachment } = slotTimelines[slot.name] ?? {};
    const change = attachment?.findLast((key) => (key.time ?? 0) <= time);
    const name = change ? change.name : slot.attachment;
    const picture = name ? skins[0].attachments[slot.name]?.[name] : undefined;
    const matrix = world.get(slot.bone)!;
    const [a, b, c, d, x, y] = picture ? multiply(matrix, toMatrix(picture)) : matrix;
    return {
      region: picture && (picture.path ?? name!),
      width: picture?.width ?? 0,
      height: picture?.height ?? 0,
      matrix: [a, -b, -c, d, x, -y],
      color: valuesAt(rgba, time, (key) => toColor(key.color)) ?? toColor(slot.color),
    };
  });
}

/** Where each picture lies in its atlas: name, then x, y, width, height. */
export function readAtlas(text: string): Map<string, number[]> {
  const regions = new Map<string, number[]>();
  let name = '';
  for (const line of text.split(/\r?\n/)) {
    if (!line.includes(':')) name = line.trim();
    else if (line.startsWith('bounds:')) regions.set(name, line.slice(7).split(',').map(Number));
  }
  return regions;
}

/** The values of a timeline between its keys; nothing before the first one, where the skeleton's own setting holds. */
function valuesAt(keys: Key[] | undefined, time: number, read: (key: Key) => number[]): number[] | undefined {
  const index = keys?.findLastIndex((key) => (key.time ?? 0) <= time) ?? -1;
  if (!keys || index < 0) return;
  const from = read(keys[index]);
  const next = keys[index + 1];
  const { time: start = 0, curve } = keys[index];
  if (!next || curve === 'stepped') return from;
  const end = next.time ?? 0;
  const to = read(next);
  return from.map((value, channel) =>
    curve
      ? onCurve([start, value, ...curve.slice(channel * 4, channel * 4 + 4), end, to[channel]], time)
      : value + ((to[channel] - value) * (time - start)) / (end - start),
  );
}

/** The height of a Bézier curve, given as four points of time and value, at a time. */
function onCurve([t0, v0, t1, v1, t2, v2, t3, v3]: number[], time: number): number {
  const bezier = (p0: number, p1: number, p2: number, p3: number, s: number) =>
    (1 - s) ** 3 * p0 + 3 * (1 - s) ** 2 * s * p1 + 3 * (1 - s) * s ** 2 * p2 + s ** 3 * p3;
  let [low, high] = [0, 1];
  for (let step = 0; step < 14; step++) {
    const middle = (low + high) / 2;
    if (bezier(t0, t1, t2, t3, middle) < time) low = middle;
    else high = middle;
  }
  return bezier(v0, v1, v2, v3, (low + high) / 2);
}

function toMatrix({ x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1 }: Placed, shearX = 0, shearY = 0): Matrix {
  const across = ((rotation + shearX) * Math.PI) / 180;
  const up = ((rotation + 90 + shearY) * Math.PI) / 180;
  return [Math.cos(across) * scaleX, Math.sin(across) * scaleX, Math.cos(up) * scaleY, Math.sin(up) * scaleY, x, y];
}

const multiply = ([a, b, c, d, x, y]: Matrix, [e, f, g, h, u, v]: Matrix): Matrix => [
  a * e + c * f,
  b * e + d * f,
  a * g + c * h,
  b * g + d * h,
  a * u + c * v + x,
  b * u + d * v + y,
];

const toColor = (hex = 'ffffffff') => [0, 2, 4, 6].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255);

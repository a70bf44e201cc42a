import type { SnapdomPlugin } from '@zumer/snapdom';
import { type Bytes, platform } from '../platform/index.ts';
import { afterFrame } from './frames.ts';
import { logger } from './logger.ts';

type Jpeg = {
  minHeight?: number;
  minWidth?: number;
  quality?: number;
  part?: { x: number; y: number; width: number; height: number };
};

async function orNull<T>(get: () => Promise<T>): Promise<T | null> {
  try {
    return await get();
  } catch {
    return null;
  }
}

/** No JPEG is transparent. This is what the cropper shows behind a picture that is: dark and light logos stand out from it. */
const behindPicture = '#5b5c5e';

const bytesOf = async (blob: Blob): Promise<Bytes> => new Uint8Array(await blob.arrayBuffer());

/** Pictures as bytes, for sharing, uploading and keeping. What can't be had is null. */
export const KtPictureUtil = {
  loadAssetImage: (path: string) => orNull(async () => createImageBitmap(await load(path))),
  assetToUint8List: (path: string) => orNull(async () => bytesOf(await load(path))),
  networkToUint8List: (url: string) => orNull(async () => bytesOf(await load(url))),

  /** A JPEG of the picture or a part of it, scaled down until one of the sides would become smaller than its minimum. */
  async compressWithList(bytes: Bytes, { minHeight = 1080, minWidth = 1920, quality = 95, part }: Jpeg = {}) {
    try {
      const picture = await createImageBitmap(new Blob([bytes]));
      const { x, y, width, height } = part ?? { x: 0, y: 0, width: picture.width, height: picture.height };
      const scale = Math.min(1, Math.max(minWidth / width, minHeight / height));
      const canvas = new OffscreenCanvas(Math.round(width * scale), Math.round(height * scale));
      const context = canvas.getContext('2d')!;
      context.fillStyle = behindPicture;
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.drawImage(picture, x, y, width, height, 0, 0, canvas.width, canvas.height);
      picture.close();
      return await bytesOf(await canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 }));
    } catch (e) {
      logger.error('图片压缩失败: ', e);
      return null;
    }
  },

  /** A PNG of all that an element shows. Without one of its pictures there is none. */
  captureToImage: (element: Element, pixelRatio: number) =>
    orNull(async () => {
      const pictures = await allShown(element);
      if (!pictures) return null;
      const { snapdom } = await import('@zumer/snapdom');
      const png = await snapdom.toBlob(element, {
        type: 'png',
        scale: pixelRatio,
        dpr: 1,
        embedFonts: true,
        fast: false, // the page stays alive meanwhile
        plugins: [withPictures(pictures)],
      });
      return element.isConnected ? bytesOf(png) : null;
    }),

  async savePictureFromUint8List(png: Bytes): Promise<boolean> {
    const fileName = `${Date.now()}.png`;
    try {
      const saved = await platform.album.savePng(png, fileName);
      if (saved) logger.info(`PictureSaver.savePictureFromUint8List: 保存图片成功\nfilename: ${fileName}`);
      else logger.warning('savePictureFromUint8List: not allowed');
      return saved;
    } catch (e) {
      logger.error('savePictureFromUint8List e: ', e);
      return false;
    }
  },
};

/** How long people wait for what a picture still lacks, in milliseconds. */
const patience = 10_000;

/** By address, each as a text that can stand in its place. */
type Pictures = Map<string, string>;

/** Answers an element's pictures once it shows all of them, or nothing if that takes too long. */
export const allShown = (element: Element): Promise<Pictures | null> =>
  orNull(async () => {
    const end = Date.now() + patience;
    const isThere = ({ complete, naturalWidth }: HTMLImageElement) => complete && naturalWidth > 0;
    const isComplete = () =>
      document.fonts.status === 'loaded' &&
      !element.querySelector('[aria-busy="true"]') &&
      [...element.querySelectorAll('img')].every(isThere);
    for (const image of element.querySelectorAll('img'))
      if (image.complete && !isThere(image)) image.setAttribute('src', image.getAttribute('src') ?? ''); // it was lost
    loadPictures(element).catch(() => {}); // the phone may have to load them twice
    do {
      if (Date.now() > end || !element.isConnected) throw new Error('The picture is not complete');
      await new Promise<void>((resolve) => afterFrame(resolve));
    } while (!isComplete());
    // What still fades in is there at once.
    for (const animation of element.getAnimations({ subtree: true }))
      if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish();
    return Promise.race([loadPictures(element), tooLate(end)]);
  });

const tooLate = (end: number) => new Promise<never>((_, reject) => setTimeout(reject, end - Date.now()));

const loaded = new WeakMap<Element, Map<string, Promise<string>>>();
const inStyle = /url\("([^"]+)"\)/g;

/** What has come for an element, or is on its way, isn't asked for again. */
async function loadPictures(element: Element): Promise<Pictures> {
  const known = loaded.get(element) ?? new Map<string, Promise<string>>();
  loaded.set(element, known);
  const addresses = [element, ...element.querySelectorAll('*')].flatMap((part) =>
    part instanceof HTMLImageElement
      ? part.src
      : [...getComputedStyle(part).backgroundImage.matchAll(inStyle)].map(([, address]) => address),
  );
  const pictures = addresses.map(async (address) => {
    const picture = known.get(address) ?? load(address).then(toText);
    known.set(address, picture);
    picture.catch(() => known.delete(address));
    return [address, await picture] as const;
  });
  return new Map(await Promise.all(pictures));
}

/**
 * Gives the drawing its pictures. By itself it asks the server for each of them once more, soon gives up, and leaves that
 * one out for good.
 */
const withPictures = (pictures: Pictures): SnapdomPlugin => ({
  name: 'pictures',
  afterClone({ nodeMap }) {
    for (const [copy, part] of nodeMap as Map<HTMLImageElement, Node>)
      if (part instanceof HTMLImageElement) copy.src = pictures.get(part.src)!;
  },
  async beforeRender({ nodeMap }) {
    for (const [copy, part] of nodeMap as Map<HTMLElement, Node>) {
      let behind = part instanceof HTMLElement ? getComputedStyle(part).backgroundImage : '';
      if (!behind.includes('url(')) continue;
      for (const [, address] of behind.matchAll(inStyle))
        behind = behind.replace(address, await behindElement(pictures.get(address)!));
      copy.style.backgroundImage = behind;
    }
  },
});

/** Safari draws a large picture behind an element a moment too late, but at once a drawing that holds one. */
async function behindElement(text: string): Promise<string> {
  if (!navigator.vendor.startsWith('Apple')) return text;
  const picture = new Image();
  picture.src = text;
  await picture.decode();
  const size = `width="${picture.naturalWidth}" height="${picture.naturalHeight}"`;
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" ${size}><image href="${text}" ${size}/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`;
}

const toText = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(picture);
  });

async function load(address: string): Promise<Blob> {
  // What the page shows already needs no line. But some servers let only those read a copy who ask for one to read.
  const reply = await fetch(address, { cache: 'force-cache' }).catch(() => fetch(address, { cache: 'reload' }));
  if (!reply.ok) throw new Error(`status ${reply.status}`);
  return reply.blob();
}

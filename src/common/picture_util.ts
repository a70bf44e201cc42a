import { type Bytes, platform } from '../platform/index.ts';
import { KtConfig } from './config.ts';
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
      canvas.getContext('2d')?.drawImage(picture, x, y, width, height, 0, 0, canvas.width, canvas.height);
      picture.close();
      return await bytesOf(await canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 }));
    } catch (e) {
      logger.error('图片压缩失败: ', e);
      return null;
    }
  },

  /** A PNG of what an element shows, with the pictures that come within a moment. */
  captureToImage: (element: Element, pixelRatio: number) =>
    orNull(async () => {
      const { snapdom } = await import('@zumer/snapdom');
      await allShown(element);
      const png = await snapdom.toBlob(element, {
        type: 'png',
        scale: pixelRatio,
        dpr: 1,
        embedFonts: true,
        fast: false, // the page stays alive meanwhile
        fallbackURL: KtConfig.defaultErrorImage, // for a picture that its server lets people see, but not copy
      });
      return bytesOf(png);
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

/** Ends once its fonts and pictures are there, or after five seconds. */
export async function allShown(element: Element): Promise<void> {
  const isThere = ({ complete, naturalWidth }: HTMLImageElement) => complete && naturalWidth > 0;
  for (let frame = 0; frame < 100; frame++) {
    await new Promise<void>((resolve) => afterFrame(resolve));
    if (document.fonts.status === 'loaded' && [...element.querySelectorAll('img')].every(isThere)) break;
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  // What still fades in is there at once.
  for (const animation of element.getAnimations({ subtree: true }))
    if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish();
}

async function load(address: string): Promise<Blob> {
  const reply = await fetch(address);
  if (!reply.ok) throw new Error(`status ${reply.status}`);
  return reply.blob();
}

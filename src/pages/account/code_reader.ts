import { decodeQR } from 'qr/decode.js';

type Area = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>;

/** Often enough for a hand that finds its way, and leaves the page time for everything else. */
const interval = 100;
/** More than this shows no more of a code that fills the window. */
const maxSide = 800;

/**
 * Reads the QR codes that lie in a square window over a running video. `onCode` is told of each time that one is seen.
 * Returns how to stop.
 */
export function readCodes(video: HTMLVideoElement, window: HTMLElement, onCode: (text: string) => void): () => void {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D;
  const timer = setInterval(() => {
    if (video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA) return;
    const { left, top, width } = areaInPicture(video, video.getBoundingClientRect(), window.getBoundingClientRect());
    const side = Math.min(maxSide, Math.round(width));
    Object.assign(canvas, { width: side, height: side });
    context.drawImage(video, left, top, width, width, 0, 0, side, side);
    const text = decode(context.getImageData(0, 0, side, side));
    if (text) onCode(text);
  }, interval);
  return () => clearInterval(timer);
}

/** Where a part of the screen lies in a picture that covers its view, as `object-fit: cover` does. */
function areaInPicture(picture: { videoWidth: number; videoHeight: number }, view: Area, part: Area): Area {
  const { videoWidth, videoHeight } = picture;
  const scale = Math.max(view.width / videoWidth, view.height / videoHeight);
  const place = (offset: number, viewSize: number, size: number) => (offset - viewSize / 2) / scale + size / 2;
  return {
    left: place(part.left - view.left, view.width, videoWidth),
    top: place(part.top - view.top, view.height, videoHeight),
    width: part.width / scale,
    height: part.height / scale,
  };
}

function decode(image: ImageData): string | undefined {
  try {
    return decodeQR(image);
  } catch {
    return undefined; // there is none, or it can't be read yet
  }
}

import encodeQR from 'qr';
import { onPhoneMessage } from './phone_messages.ts';

/**
 * In development: a camera that sees what the page beside the phone, or a journey, holds in front of it. `?camera=` says
 * how the phone takes it: "ask", "granted", "denied", "dark" without a light, or "missing".
 */
const mode = new URLSearchParams(location.search).get('camera');
let permission: PermissionState = mode === 'ask' ? 'prompt' : mode === 'denied' ? 'denied' : 'granted';
let sight: HTMLCanvasElement | ImageBitmap | undefined;

onPhoneMessage(async ({ phone, value }) => {
  if (phone === 'sees') sight = value instanceof Blob ? await createImageBitmap(value) : value && drawCode(value);
});

const query = navigator.permissions.query.bind(navigator.permissions);
navigator.permissions.query = async (wanted) =>
  (wanted.name as string) === 'camera' ? ({ state: permission } as PermissionStatus) : query(wanted);

navigator.mediaDevices.getUserMedia = async () => {
  if (mode === 'missing') throw new DOMException('Requested device not found', 'NotFoundError');
  if (permission === 'prompt') permission = confirm('Pemvo wants to use the camera.') ? 'granted' : 'denied';
  if (permission === 'denied') throw new DOMException('Permission denied', 'NotAllowedError');
  return film();
};

/** As a phone that is held upright films it. What is seen lies in the middle of the scan window. */
function film(): MediaStream {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1080, height: 1920 });
  const context = canvas.getContext('2d') as CanvasRenderingContext2D;
  const picture = canvas.captureStream();
  const [track] = picture.getVideoTracks();
  let isLit = false;
  Object.assign(track, {
    getCapabilities: () => (mode === 'dark' ? {} : { torch: true }),
    applyConstraints: async ({ advanced }: { advanced: { torch: boolean }[] }) => {
      isLit = advanced[0].torch;
    },
  });
  let filmed = { sight, isLit, at: -Infinity };
  const timer = setInterval(() => {
    if (track.readyState === 'ended') return clearInterval(timer);
    // The browser keeps each new picture that is read, 8 MB of it. One in a second is for whoever begins to look.
    const isSame = filmed.sight === sight && filmed.isLit === isLit;
    if (isSame && performance.now() - filmed.at < 1000) return;
    filmed = { sight, isLit, at: performance.now() };
    context.fillStyle = isLit ? '#8d8375' : '#57514a';
    context.fillRect(0, 0, canvas.width, canvas.height);
    if (!sight) return;
    const scale = 640 / sight.width; // as near as people hold it, so that a small code on a poster can be read
    const [width, height] = [sight.width * scale, sight.height * scale];
    context.imageSmoothingEnabled = sight instanceof ImageBitmap;
    context.drawImage(sight, 540 - width / 2, 845 - height / 2, width, height);
  }, 50);
  return picture;
}

function drawCode(text: string): HTMLCanvasElement {
  const modules = encodeQR(text, 'raw', { ecc: 'quartile', border: 3 });
  const canvas = Object.assign(document.createElement('canvas'), { width: modules.length, height: modules.length });
  const context = canvas.getContext('2d') as CanvasRenderingContext2D;
  modules.forEach((row, y) => {
    row.forEach((isDark, x) => {
      context.fillStyle = isDark ? '#161616' : '#f4f4f4';
      context.fillRect(x, y, 1, 1);
    });
  });
  return canvas;
}

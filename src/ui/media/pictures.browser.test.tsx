import decodeQR from 'qr/decode.js';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { KtConfig } from '../../common/config.ts';
import { KtPictureUtil } from '../../common/picture_util.ts';
import { KtQRCode } from './KtQRCode.tsx';

const pixels = async (bytes: Uint8Array<ArrayBuffer>) => {
  const picture = await createImageBitmap(new Blob([bytes]));
  const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
  context.drawImage(picture, 0, 0);
  return context.getImageData(0, 0, picture.width, picture.height);
};

test('a captured QR code can be scanned', async () => {
  const text = 'https://example.org/dist/download.html?etype=7&eid=1024';
  const element = document.body.appendChild(document.createElement('div'));
  createRoot(element).render(<KtQRCode text={text} padding={12} size={160} />);
  await vi.waitFor(() => expect(element.querySelector('path')).toBeTruthy());
  const png = await KtPictureUtil.captureToImage(element.firstElementChild!, 3);
  expect(decodeQR(await pixels(png!))).toBe(text);
});

test('a picture that still fades in is whole where it is kept', async () => {
  const canvas = new OffscreenCanvas(20, 20);
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#f00';
  context.fillRect(0, 0, 20, 20);
  const element = document.body.appendChild(document.createElement('div'));
  element.style.width = '20px';
  const picture = element.appendChild(new Image(20, 20));
  picture.src = URL.createObjectURL(await canvas.convertToBlob());
  picture.animate({ opacity: [0, 1] }, 1200);
  const { data } = await pixels((await KtPictureUtil.captureToImage(element, 1))!);
  expect([...data.slice(0, 4)]).toEqual([255, 0, 0, 255]);
});

test('a picture that can be seen but not read shows as lost', async () => {
  const show = async (source: string) => {
    const element = document.body.appendChild(document.createElement('div'));
    element.style.width = '40px';
    const picture = element.appendChild(new Image(40, 40));
    picture.src = source;
    await picture.decode();
    return element;
  };
  const canvas = new OffscreenCanvas(40, 40);
  canvas.getContext('2d')!.fillRect(0, 0, 40, 40);
  const source = URL.createObjectURL(await canvas.convertToBlob());
  const closed = await show(source);
  URL.revokeObjectURL(source);
  const [seen, lost] = [closed, await show(KtConfig.defaultErrorImage)].map((element) =>
    KtPictureUtil.captureToImage(element, 1),
  );
  expect((await pixels((await seen)!)).data).toEqual((await pixels((await lost)!)).data);
});

test('a large photo shrinks to its minimum and not below, a small one keeps its size', async () => {
  const canvas = new OffscreenCanvas(4000, 3000);
  canvas.getContext('2d')!.fillRect(0, 0, 100, 100);
  const photo = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const large = await pixels((await KtPictureUtil.compressWithList(photo))!);
  expect([large.width, large.height]).toEqual([1920, 1440]);
  const thumbnail = await pixels((await KtPictureUtil.compressWithList(photo, { minWidth: 80, minHeight: 80 }))!);
  expect([thumbnail.width, thumbnail.height]).toEqual([107, 80]);
  expect(await KtPictureUtil.compressWithList(new Uint8Array([1, 2, 3]))).toBeNull();
});

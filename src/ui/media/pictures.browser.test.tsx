/*
 * Tests KtPictureUtil in a real browser by looking at decoded pixels. draw renders React content
 * and captures it at once, red builds an element whose colour is known, and pixels and corner turn
 * the encoded bytes back into colour values.
 */
import decodeQR from 'qr/decode.js';
import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { KtPictureUtil } from '../../common/picture_util.ts';
import { KtImage } from '../display/KtImage.tsx';
import { KtQRCode } from './KtQRCode.tsx';

const pixels = async (bytes: Uint8Array<ArrayBuffer>) => {
  const picture = await createImageBitmap(new Blob([bytes]));
  const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
  context.drawImage(picture, 0, 0);
  return context.getImageData(0, 0, picture.width, picture.height);
};

/** What it shows, drawn at once: while its parts may still be on their way. */
async function draw(content: ReactNode, pixelRatio = 1) {
  const element = document.body.appendChild(document.createElement('div'));
  // Otherwise the div, and the capture with it, would be as wide as the page.
  element.style.width = 'fit-content';
  // A plain render may leave the element empty until later, and the capture would begin without
  // content.
  flushSync(() => createRoot(element).render(content));
  return pixels((await KtPictureUtil.captureToImage(element, pixelRatio))!);
}

test('a captured QR code can be scanned', async () => {
  const text = 'https://example.org/dist/download.html?etype=7&eid=1024';
  expect(decodeQR(await draw(<KtQRCode text={text} padding={12} size={160} />, 3))).toBe(text);
});

test('a picture that is still loading is waited for', async () => {
  const logo = `${location.origin}/assets/icons/logo.png`;
  const { data } = await draw(<KtImage src={logo} width={40} height={40} />);
  // As a block the picture has no gap for a line of text below it, which would make this capture
  // higher than the other.
  expect(data).toEqual(
    (await draw(<img src={logo} alt="" width={40} height={40} style={{ display: 'block' }} />)).data,
  );
});

/** An element that shows a red picture, as itself or behind it, and that picture's address. */
async function red(isBehind: boolean) {
  const canvas = new OffscreenCanvas(20, 20);
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#f00';
  context.fillRect(0, 0, 20, 20);
  const source = URL.createObjectURL(await canvas.convertToBlob());
  const element = document.body.appendChild(document.createElement('div'));
  element.style.cssText = `width: 20px; height: 20px; ${isBehind ? `background: url(${source})` : ''}`;
  const picture = new Image(20, 20);
  picture.src = source;
  await picture.decode();
  if (!isBehind) element.append(picture);
  return { element, source };
}
/**
 * The first four bytes are red, green, blue and alpha of the top left pixel.
 */
const corner = async (png: Uint8Array<ArrayBuffer> | null) => png && [...(await pixels(png)).data.slice(0, 4)];

test('a picture that still fades in is whole where it is kept', async () => {
  const { element } = await red(false);
  // The capture begins while the picture is still almost invisible, yet the kept pixel has to be
  // fully opaque.
  element.firstElementChild!.animate({ opacity: [0, 1] }, 1200);
  expect(await corner(await KtPictureUtil.captureToImage(element, 1))).toEqual([255, 0, 0, 255]);
});

test.each([
  ['in it', false],
  ['behind it', true],
])('without the picture %s there is none, and the next try has it', async (_, isBehind) => {
  const { element } = await red(isBehind);
  // The picture's address stays valid; only fetch fails. The second try uses the same element, so
  // a failure that was remembered would show.
  const line = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('no line'));
  expect(await KtPictureUtil.captureToImage(element, 1)).toBeNull();
  line.mockRestore();
  expect(await corner(await KtPictureUtil.captureToImage(element, 1))).toEqual([255, 0, 0, 255]);
});

test('a JPEG of a transparent logo has a ground from which black and white stand out', async () => {
  const canvas = new OffscreenCanvas(20, 20);
  canvas.getContext('2d'); // without it there is nothing to write
  const logo = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const colour = await corner(await KtPictureUtil.compressWithList(logo));
  // JPEG loses detail, so each channel may lie anywhere from 83 to 101. Alpha is left out.
  for (const part of colour!.slice(0, 3)) expect(Math.abs(part - 92)).toBeLessThan(10);
});

test('a large photo shrinks to its minimum and not below, a small one keeps its size', async () => {
  const canvas = new OffscreenCanvas(4000, 3000);
  canvas.getContext('2d')!.fillRect(0, 0, 100, 100);
  const photo = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer());
  const large = await pixels((await KtPictureUtil.compressWithList(photo))!);
  // Both sides shrink by 0.48: 4000 becomes 1920 and 3000 becomes 1440.
  expect([large.width, large.height]).toEqual([1920, 1440]);
  const thumbnail = await pixels((await KtPictureUtil.compressWithList(photo, { minWidth: 80, minHeight: 80 }))!);
  // The height reaches its minimum first and ends the shrinking: 80 / 3000 * 4000 is 106.7,
  // rounded to 107.
  expect([thumbnail.width, thumbnail.height]).toEqual([107, 80]);
  // Bytes that are no picture give null instead of an error.
  expect(await KtPictureUtil.compressWithList(new Uint8Array([1, 2, 3]))).toBeNull();
});

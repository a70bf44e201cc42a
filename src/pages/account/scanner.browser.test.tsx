/*
 * Runs the scanner page against a fake camera whose picture is a canvas with real QR codes drawn
 * on it. `film` makes the camera, `fakePlatform` puts it in place with the permissions a test
 * wants, and `scan` opens the page and gathers its result. Between them the tests cover where a
 * code is read, when the camera is on, and what is shown or closed if it can't be used.
 */
import encodeQR from 'qr';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { stack } from '../../navigation/stack.ts';
import { CameraError } from '../../platform/camera.ts';
import { fakePlatform } from '../../platform/fake.ts';
import type { CameraPermission } from '../../platform/index.ts';
import { button, openApp } from '../../ui/open_app.tsx';
import QrcodeScannerPage from './QrcodeScannerPage.tsx';

openApp({ pages: { '/qrcode-scanner-page': QrcodeScannerPage } });

/** A camera that sees codes, each with its middle at a part of the picture's width and height. */
function film(width: number, height: number, codes: [text: string, x: number, y: number][]) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d') as CanvasRenderingContext2D;
  // The side of one square of a code in pixels, scaled with the picture: 11 for 1080 by 1920, 14
  // for 1440 by 1440.
  const module = Math.round(Math.min(width, height) / 100);
  const draw = () => {
    context.fillStyle = '#777';
    context.fillRect(0, 0, width, height);
    for (const [text, x, y] of codes) {
      const rows = encodeQR(text, 'raw', { border: 2 });
      // Half a side of the code, border included, so that x and y name its middle. With 25 rows of
      // 11 pixels it is 137.5, and a code at 0.5 of 1080 starts at 402.5.
      const offset = (rows.length * module) / 2;
      rows.forEach((row, j) => {
        row.forEach((isDark, i) => {
          context.fillStyle = isDark ? '#000' : '#fff';
          context.fillRect(x * width - offset + i * module, y * height - offset + j * module, module, module);
        });
      });
    }
  };
  // A captured stream gets a new frame when the canvas is drawn on, so a single drawing would not
  // keep the film running.
  const timer = setInterval(draw, 50);
  onTestFinished(() => clearInterval(timer));
  // Every opening returns this same object, so its `close` counts the closings of all of them
  // together.
  const opened = { picture: canvas.captureStream(), hasLight: false, turnLight: async () => {}, close: vi.fn() };
  return { open: vi.fn(async () => opened), close: opened.close };
}

const granted = async () => 'granted' as CameraPermission;
const permissions = { permission: granted, requestPermission: granted };

/**
 * Opens the page on the stack; what it closes with lands in `answers`, which stays empty while it
 * is open.
 */
const scan = () => {
  const answers: unknown[] = [];
  const entry = stack.push({ kind: 'page', path: '/qrcode-scanner-page' });
  void entry.result.then((text) => answers.push(text));
  return { entry, answers };
};

// The window's middle lies 48 pixels above that of a view of 360 x 800.
test.each([
  ['upright', 1080, 1920, 0.5, 0.44],
  ['on its side', 1920, 1080, 0.5, 0.44],
  ['wider than the view', 1440, 1440, 0.5, 0.44],
])('only a code in the scan window is read, once, in a picture that is %s', async (_, width, height, x, y) => {
  // 48 pixels above the middle of 800 is 352, or 0.44 of the height. All three pictures are scaled
  // to fill the height and are cut evenly at the sides, so 0.44 and 0.5 hold in the picture too.
  // The other code, at 0.88, lies at 704, below the window.
  const { open, close } = film(width, height, [
    ['beside', x, 0.88],
    ['在窗口里 1_x', x, y],
  ]);
  fakePlatform({ camera: { ...permissions, open } });
  const { answers } = scan();
  await vi.waitFor(() => expect(answers).toEqual(['在窗口里 1_x']));
  // Compared with the number of openings and not with 1, so that the test holds however often the
  // page opens the camera: each stream must be given back.
  await vi.waitFor(() => expect(close).toHaveBeenCalledTimes(open.mock.calls.length));
  expect(answers).toHaveLength(1);
  expect(stack.topPage?.path).toBe('/main');
});

test('in the background the camera is off', async () => {
  const { open, close } = film(1080, 1920, []);
  const phone = fakePlatform({ camera: { ...permissions, open } });
  scan();
  await expect.element(page.getByText('扫描二维码')).toBeVisible();
  await vi.waitFor(() => expect(open).toHaveBeenCalled());
  // Counted before the app goes to the background, since the opening after its return has to come
  // on top of these.
  const calls = open.mock.calls.length;
  phone.setResumed(false);
  await vi.waitFor(() => expect(close).toHaveBeenCalledTimes(calls));
  phone.setResumed(true);
  await vi.waitFor(() => expect(open.mock.calls.length).toBeGreaterThan(calls));
});

test.each([
  ['permissionDenied', /^相机权限被拒绝/],
  ['unsupported', '当前设备不支持扫描功能'],
  ['failed', '发生未知错误，请重试'],
] as const)('a camera that can’t be used (%s) says why', async (reason, text) => {
  // Permission is granted here, so the reason can come only from the opening itself.
  const open = async () => {
    throw new CameraError(reason);
  };
  fakePlatform({ camera: { ...permissions, open } });
  scan();
  await expect.element(page.getByText(text)).toBeVisible();
});

test.each([
  ['denied', 'permanentlyDenied', ['确认', '取消'], 'closed'],
  ['denied', 'granted', ['确认'], 'open'],
  ['denied', 'granted', ['取消'], 'closed'],
  ['permanentlyDenied', 'granted', ['确认'], 'open'],
  ['restricted', 'granted', [], 'open'],
] as const)('permission %s, then %s: after %j the page is %s', async (before, after, taps, state) => {
  // `before` is the state found at first and `after` the answer to a request; `taps` are the
  // dialog buttons pressed in turn. In the first row the request ends in a lasting refusal, so a
  // second dialog has to be answered.
  const openSettings = vi.fn(async () => {});
  const { open } = film(1080, 1920, []);
  fakePlatform({
    camera: { permission: async () => before, requestPermission: async () => after, open },
    openSettings,
  });
  const { entry } = scan();
  await expect.element(page.getByText('扫描二维码')).toBeVisible();
  for (const name of taps) {
    await button(name).click();
    await new Promise((resolve) => setTimeout(resolve, 500)); // until it is no double tap
  }
  await vi.waitFor(() => expect(entry.mounted).toBe(state === 'open'));
  // The settings are opened only on confirming a refusal that was lasting from the start. In the
  // first row that dialog is cancelled, which leaves the count at 0.
  expect(openSettings).toHaveBeenCalledTimes(before === 'permanentlyDenied' ? 1 : 0);
  const sees = document.querySelector('video') !== null;
  // True for the second row alone: asked, granted and still open. The last two rows keep the page
  // open without a video.
  expect(sees).toBe(before === 'denied' && after === 'granted' && state === 'open');
});

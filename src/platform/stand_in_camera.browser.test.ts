import { expect, onTestFinished, test, vi } from 'vitest';
import './stand_in_camera.ts';

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

test('what stays the same is hardly filmed again, and what comes before the camera is seen at once', async () => {
  const picture = await navigator.mediaDevices.getUserMedia({ video: true });
  const video = Object.assign(document.createElement('video'), { muted: true, srcObject: picture });
  document.body.append(video);
  onTestFinished(() => {
    video.remove();
    for (const track of picture.getTracks()) track.stop();
  });
  let pictures = 0;
  // The browser calls back for one frame only, so each call has to register the next.
  const count = () => {
    pictures++;
    video.requestVideoFrameCallback(count);
  };
  video.requestVideoFrameCallback(count);
  await video.play();
  await wait(1500);
  // Drawn at about 50 and 1050 ms, a still view gives two pictures in this time; the third is
  // slack.
  expect(pictures).toBeLessThanOrEqual(3);
  const before = pictures;
  // The wait is far shorter than the second between repeats, so the new picture must come from the
  // change.
  window.postMessage({ phone: 'sees', value: 'a code' });
  await vi.waitFor(() => expect(pictures).toBeGreaterThan(before), { timeout: 300, interval: 20 });
});

/*
 * Taps on an audio engine that is faked to stay suspended until it has been asked twice to resume.
 */
import { expect, test, vi } from 'vitest';
import { KtAudio } from './audio.ts';

/**
 * The sounds have relative paths, which must resolve from the root.
 */
const base = document.createElement('base');
base.href = '/';
document.head.append(base);

test('a browser that still refuses sound when a finger comes down is asked again with the next tap', async () => {
  let requests = 0;
  vi.spyOn(AudioContext.prototype, 'resume').mockImplementation(async () => void requests++);
  // The first two taps each only add a request; the third finds the engine running.
  vi.spyOn(AudioContext.prototype, 'state', 'get').mockImplementation(() => (requests > 1 ? 'running' : 'suspended'));
  const start = vi.spyOn(AudioBufferSourceNode.prototype, 'start');
  const { instance } = KtAudio;
  window.dispatchEvent(new Event('pointerdown'));
  await instance.tap();
  expect(start).not.toHaveBeenCalled();
  await instance.tap();
  await instance.tap();
  expect(start).toHaveBeenCalled();
});

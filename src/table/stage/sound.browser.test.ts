/*
 * Plays real files through the browser's audio and counts how many sources are started and
 * stopped. The steps build on each other: what one leaves playing decides how many the next has to
 * stop.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { UserPreferencesProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { TableSound, tableSounds } from './sound.ts';

beforeAll(async () => {
  // The sounds are fetched by relative paths, which must begin at the root and not at the page of
  // the test.
  const base = document.createElement('base');
  base.href = '/';
  document.head.append(base);
  await userEvent.click(document.body); // browsers stay silent until they are touched
});

test('a table sounds only when it is loaded, switched on and open', async () => {
  const start = vi.spyOn(AudioBufferSourceNode.prototype, 'start');
  const stop = vi.spyOn(AudioBufferSourceNode.prototype, 'stop');
  const heard = (act: () => void) => {
    start.mockClear();
    stop.mockClear();
    act();
    return [start.mock.calls.length, stop.mock.calls.length];
  };
  const { setGameSound } = read(UserPreferencesProvider);
  const sound = new TableSound();
  setGameSound(true);
  expect(
    heard(() => sound.playSound('grade.mp3')),
    'before loading',
  ).toEqual([0, 0]);
  await sound.initAudio();

  const passes = (count: number) => () => {
    for (let pass = 0; pass < count; pass++) sound.playCardSound('boy_fold.mp3');
  };
  expect(heard(passes(2)), 'two passes are both heard').toEqual([2, 0]);
  // Two still play, so the first two of these fill the four places, and the other two each stop
  // the oldest.
  expect(heard(passes(4)), 'the oldest make room').toEqual([4, 2]);
  expect(
    heard(() => ['grade.mp3', 'grade.mp3'].forEach(sound.playSound)),
    'a single one begins anew',
  ).toEqual([2, 1]);
  // Up to four of one file may overlap here, so only boy_fold, already at four, has to stop one.
  expect(
    heard(() => tableSounds.forEach(sound.playCardSound)),
    'every file is there',
  ).toEqual([tableSounds.length, 1]);
  setGameSound(false);
  expect(heard(passes(1)), 'switched off').toEqual([0, 0]);
  setGameSound(true);
  sound.dispose();
  expect(heard(passes(1)), 'after the table was closed').toEqual([0, 0]);
});

/*
 * Tests VideoControls with a plain object for the video and fake timers for the clock. Each test
 * begins right after start, with the video playing at 3 of 8 seconds: the buttons are due after
 * 200 milliseconds and their hiding after 3000. play and pause only switch paused, which the
 * controls then read back.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { VideoControls } from './video_controls.ts';

const video = { paused: false, currentTime: 0, duration: 8, playbackRate: 1, play: vi.fn(), pause: vi.fn() };
let controls: VideoControls;

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(video, { paused: false, currentTime: 3 });
  // The controls call catch on the result, so this has to return a promise. paused changes at once
  // all the same.
  video.play.mockImplementation(async () => void Object.assign(video, { paused: false }));
  video.pause.mockImplementation(() => void Object.assign(video, { paused: true }));
  controls = new VideoControls(() => video);
  controls.start();
  return () => vi.useRealTimers();
});

const wait = (time: number) => vi.advanceTimersByTime(time);

test('the buttons come soon after the start and go three seconds after the last touch', () => {
  expect(controls.hidden).toBe(true);
  wait(200);
  expect(controls.hidden).toBe(false);
  // 200 + 2800 makes 3000: the time counts from the start, not from when the buttons came.
  wait(2800);
  expect(controls.hidden).toBe(true);
  controls.tap();
  wait(2999);
  expect(controls.hidden).toBe(false);
  // Seen because of a touch, they go with the next.
  controls.tap();
  expect([controls.hidden, video.paused]).toEqual([true, false]);
});

test('the first tap on buttons that came by themselves keeps them', () => {
  wait(2900);
  controls.tap();
  // Now 5800 have passed, so the tap must have begun the three seconds anew.
  wait(2900);
  expect(controls.hidden).toBe(false);
});

test.each([
  ['', () => {}],
  [', also once a speed was chosen', () => controls.chooseSpeed(2)],
  [', also after full screen', () => controls.turnFull()],
])('paused, the buttons stay%s; a tap on the picture goes on and hides them', (_, act) => {
  wait(200);
  controls.playPause();
  act();
  // Twenty countdowns long; each finds the video paused and starts another.
  wait(60_000);
  expect([controls.hidden, video.paused]).toEqual([false, true]);
  controls.tap();
  expect([controls.hidden, video.paused]).toEqual([true, false]);
});

test('a video that goes on by itself takes its buttons away', () => {
  wait(200);
  controls.playPause();
  wait(60_000);
  void video.play(); // the app is back from the background
  // The running countdown is at most 3000 old, so it ends within this time and finds the video
  // playing.
  wait(3000);
  expect(controls.hidden).toBe(true);
});

test('a finished video begins again', () => {
  Object.assign(video, { paused: true, currentTime: 8 });
  controls.playPause();
  expect([video.currentTime, video.paused]).toEqual([0, false]);
});

test('the list of speeds goes with the choice, or with the buttons', () => {
  wait(2900);
  controls.chooseSpeed();
  // At 4900 the first countdown would be over; opening the list has renewed it.
  wait(2000);
  expect(controls.choosesSpeed).toBe(true);
  controls.chooseSpeed(2);
  expect([controls.choosesSpeed, video.playbackRate]).toEqual([false, 2]);
  controls.chooseSpeed();
  wait(3000);
  expect([controls.choosesSpeed, controls.hidden]).toEqual([false, true]);
});

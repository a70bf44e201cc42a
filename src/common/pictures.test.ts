/*
 * Checks how addresses of resized pictures are put together and when a text leads to a bundled
 * picture, to an address or to nothing. Both tests are tables whose rows are compared with the
 * exact result.
 */
import { expect, test } from 'vitest';
import { KtImageUrlUtil, LocalIconUtil } from './pictures.ts';

test.each([
  ['https://cdn/a.png', 100, null, 'https://cdn/a.png?x-oss-process=image%2Fresize%2Cw_300'],
  ['https://cdn/a.png', 33.4, 10, 'https://cdn/a.png?x-oss-process=image%2Fresize%2Cw_101%2Ch_30'],
  [
    'https://cdn/a.png?v=2&x-oss-process=old#top',
    null,
    10,
    'https://cdn/a.png?v=2&x-oss-process=image%2Fresize%2Ch_30#top',
  ],
  ['https://cdn/a.png', Number.POSITIVE_INFINITY, null, 'https://cdn/a.png'],
])('%s, %d wide and %d high: %s', (address, width, height, resized) => {
  // Ratio 3 and extra scale 1 triple each side before it is rounded up: 33.4 becomes 100.2 and so
  // w_101.
  expect(KtImageUrlUtil.resizeImageUrl(address, width, 3, 1, { height })).toBe(resized);
});

test.each([
  ['1', 'assets/images/gameGd/head/1.png', 'assets/images/main/scene_module/icon/1.png'],
  ['20', 'assets/images/gameGd/head/20.png', null],
  ['21', null, null],
  ['0', null, null],
  ['1abc', null, null],
  ['https://cdn/a.png', null, 'https://cdn/a.png'],
  [null, null, null],
])('%s as avatar and as match icon', (text, avatar, icon) => {
  expect([LocalIconUtil.getAvatarIcon(text), LocalIconUtil.getMatchIcon(text)]).toEqual([avatar, icon]);
});

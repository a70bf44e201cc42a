/*
 * Gives a match a very long name, opens four pages that show it in enlarged letters, and measures
 * on each whether the name can be read to its end. One name is Chinese and can break between
 * characters; the other is a single word without a space.
 */
import { duplicate, expect, test } from './fixtures.ts';

/** Runs on the phone: nothing of an element's words is cut, or lies beyond the edge. */
function isWhole(element: Element): boolean {
  const words = document.createRange();
  words.selectNodeContents(element);
  const { left, right, top, bottom } = element.getBoundingClientRect();
  // The range gives a rectangle for each line of text. Sideways one pixel is allowed for rounding;
  // in height only the middle of the line must lie inside, since its rectangle can be taller than
  // the element.
  return [...words.getClientRects()].every((line) => {
    const middle = line.top + line.height / 2;
    const isInside = line.left >= left - 1 && line.right <= right + 1 && middle > top && middle < bottom;
    return isInside && line.left >= 0 && line.right <= innerWidth;
  });
}

for (const title of ['全国掼蛋团体邀请赛江苏赛区选拔赛（城市组）', 'InternationalGuandanInvitational'])
  test(`whoever signs up for "${title}" reads its whole name, in large letters, too`, async ({ phone, control }) => {
    await control.setMatch(duplicate, { title });
    await phone.startAs('13800000001', control, { text: 1.3 });
    for (const [path, extra] of [
      ['/live-tournament-details-page', { matchId: duplicate }],
      ['/live-tournament-sign-up-page', duplicate],
      ['/live-tournament-sign-in-page', { matchId: duplicate }],
      ['/community-match-invitation-page', { communityId: 100_001, matchId: duplicate }],
    ] as const) {
      await phone.open(path, extra);
      await expect.poll(() => phone.at(path).getByText(title).evaluate(isWhole), path).toBe(true);
    }
  });

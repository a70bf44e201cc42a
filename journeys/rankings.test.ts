/*
 * Walks from the ranking's list to the card of the best player, on to a match of theirs, and back
 * again. The name read from the first place ties the steps together: both the card and the match
 * have to show it. The list is scrolled beyond its fortieth row before it is left, because the end
 * checks that it still stands there.
 */
import { atRest, expect, test } from './fixtures.ts';

test.use({ isUnkind: true });

test('a player goes through the ranking, looks up the best, and who else played in a match of theirs', async ({
  phone,
  control,
}) => {
  const { page } = phone;
  await phone.startAs('13800000005', control);
  await phone.tap('现场大赛');
  await page.locator('section', { hasText: '排行榜' }).getByRole('button', { name: '更多' }).tap();

  const ranking = phone.at('/all-rank-list-page');
  const rows = ranking.locator('[class*=items] button');
  await expect(rows.first()).toHaveText(/^4/);
  const beyondForty = /^[4-9]\d/;
  // Swipe and check are repeated as one, as a single swipe need not reach far enough. The short
  // timeout of 300 ms lets a failed try lead quickly to the next swipe.
  await expect(async () => {
    await phone.swipe([180, 700], [180, 300]);
    await expect(rows.last()).toHaveText(beyondForty, { timeout: 300 });
  }).toPass();
  await expect(ranking.getByText('周正')).toBeInViewport();
  await atRest(() => rows.last().boundingBox()); // a tap on a list that still moves only stops it

  const best = ranking.locator('[class*=first]');
  const name = (await best.locator('span[class*=text]').first().textContent()) ?? '';
  await best.tap();
  const card = phone.at('/person-rank-detail-page');
  await expect(card.getByText('NO.')).toBeVisible();
  await expect(card.getByText(name, { exact: true })).toBeVisible();
  await card
    .getByRole('button', { name: /官方赛.*[1-9]\d+$/ })
    .first()
    .tap();
  const match = phone.at('/match_rank_page');
  await expect(match.getByRole('img', { name: '1', exact: true })).toBeVisible();
  await expect(match.getByText(name, { exact: true })).toBeVisible();

  await phone.tell('back');
  await phone.tell('back');
  await expect(best).toBeInViewport();
  await expect(rows.last()).toHaveText(beyondForty);
});

/*
 * Follows a venue from the picture of its card through the scan, the request and the approval to
 * its matches, then scans the poster of its zone. Two phones stay open throughout: one saves the
 * pictures and grants the request, the other scans and asks. The steps build on each other: the
 * first returns the picture that the second scans, and the third grants the request made there.
 */
import { expect, test } from './fixtures.ts';

const [creator, visitor] = ['13800000002', '13800000007'];
const oldTown = 100_001;

test('the card of a venue is kept as a picture; whoever scans it finds the venue, and comes in', async ({
  phone,
  control,
}) => {
  await phone.startAs(creator, control);
  const other = await phone.another('b');
  await other.startAs(visitor, control);
  const card = await test.step('the card goes to the album, if that is allowed', async () => {
    await phone.open('/community-business-card-page', oldTown);
    // Refusal comes first; then the same page, not opened again, must save once it is allowed.
    await phone.tell('album', false);
    await phone.tap('保存图片');
    await phone.shows(/图片保存失败/);
    await phone.tell('album', true);
    const saved = await phone.savedBy('保存图片');
    await phone.shows('图片已成功保存到相册');
    return saved;
  });

  const tab = other.at('/main');
  const venue = tab.getByRole('button', { name: '老城南掼蛋馆' });
  await test.step('its code leads to the venue', async () => {
    await other.tap('赛区赛馆');
    await other.tap('跳过');
    await expect(tab.getByText('平江路掼蛋社')).toBeVisible();
    // The venue must be missing before the scan, or its later place in the tab would prove
    // nothing.
    await expect(venue).toHaveCount(0);
    await other.scan(card);
    await expect(other.at('/community-detail-page').getByText('老城南掼蛋馆', { exact: true })).toBeVisible();
    await other.tap('加入赛馆');
    await other.tap('加入');
    await expect(other.button('取消申请', '/community-detail-page')).toBeVisible();
  });

  await test.step('the tab says that the request waits, and shows the matches once it is granted', async () => {
    await other.tell('back');
    await expect(venue).toContainText('审核中');
    await expect(tab.getByText('周三双人夜赛')).toHaveCount(0);
    await phone.open('/community-mumber-audit-page', oldTown);
    await phone.shows('秦淮河畔'); // the last to ask
    await phone.button('同意').last().tap();
    // The visitor does nothing here: the matches have to appear on the open tab once the other
    // phone has granted the request.
    await expect(tab.getByText('周三双人夜赛')).toBeVisible();
    await expect(venue).not.toContainText('审核中');
  });

  await test.step('the poster of the venue’s zone leads there, too', async () => {
    await phone.open('/union-detail-page', { unionId: 1001 });
    await phone.tap('分享');
    await other.scan(await phone.savedBy('保存到本地'));
    await expect(other.at('/union-detail-page').getByText('金陵赛区', { exact: true })).toBeVisible();
  });
});

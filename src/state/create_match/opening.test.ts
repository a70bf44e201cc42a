/*
 * Opens forms with prepared organiser data and looks at the draft that results. The tests get the
 * same draft object through read that openDraft fills, so what an opening writes shows up there
 * directly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { RegionUtil } from '../../models/region.ts';
import { UserInfoProvider } from '../account.ts';
import { CommunityDetailsProvider, UnionDetailsProvider } from '../circles.ts';
import { read } from '../holder.ts';
import { CreateMatchProvider } from './draft.ts';
import { openDraft } from './opening.ts';

const draft = read(CreateMatchProvider);
const basics = { gameType: 7, matchType: 2, matchLevel: 3, creatorId: 1 };
const region = vi.spyOn(RegionUtil, 'getRegionStringByCode');

beforeEach(() => {
  region.mockResolvedValue({ province: '江苏省', city: '南京市', area: '鼓楼区' });
  // Without an address of its own, the community gets one from its region: the spy's three parts
  // are joined to 江苏省南京市鼓楼区. The union has an address and skips that.
  Object.assign(read(CommunityDetailsProvider, 1), { title: '棋社', address: null });
  Object.assign(read(UnionDetailsProvider, 1), { title: '赛区', address: '大石坝街8号' });
  Object.assign(read(UserInfoProvider), { mnick: '小鱼' });
});

test.each([
  [{}, '棋社赛事', '江苏省南京市鼓楼区', ['棋社']],
  [{ matchLevel: 2 }, '赛区赛事', '大石坝街8号', ['赛区']],
  [{ matchLevel: 4, gameType: 6 }, '小鱼的赛事', null, null],
  [{ matchLevel: 1 }, '赛事', '', ['']],
])('a new match of %o is named after who holds it, and is held there', async (other, title, address, organizer) => {
  expect(await openDraft({ ...basics, ...other })).toBe(true);
  expect(draft).toMatchObject({ title, address, organizer, isTemplate: false });
});

test('whoever opens another form meanwhile gets that one', async () => {
  // Both calls raise the counter before either one resumes from waiting, so the first finds itself
  // outdated and returns false without touching the draft.
  const opened = await Promise.all([openDraft(basics), openDraft({ ...basics, matchLevel: 2 })]);
  expect([...opened, draft.title]).toEqual([false, true, '赛区赛事']);
});

/*
 * Checks which changes to a match are told to somebody who has already read its terms. Each row
 * gives two partial records; both become terms, and the lines that `newsSince` makes of them are
 * compared with the expected ones.
 */
import { expect, test } from 'vitest';
import { decode } from '../../models/fields.ts';
import { MatchLiveListItemData } from '../../models/match.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { newsSince, termsOf } from './terms.ts';

const termsFor = (record: object, vipLevel: number) => {
  // `termsOf` reads the level from the shared holder, so it is set first. The old terms are
  // finished before the new level overwrites it, since arguments are evaluated from left to right.
  read(UserInfoProvider).vipLevel = vipLevel;
  const match = new MatchDetailsProvider(1);
  match.initDetailsData(decode(MatchLiveListItemData, { game_type: 8, match_type: 2, match_mode: 3, ...record }));
  return termsOf(match);
};

const free = { qualification_type: 1 };
const cards = (num: number, title = '资格卡') => ({ qualification_type: 3, qualification: { title, num } });
const members = { vip_free_level: 1 };
/**
 * Months count from 0, and the division turns milliseconds into seconds.
 */
const starts = (day: number) => ({ start_time: new Date(2027, 0, day, 19, 30).getTime() / 1000 });

test.each<[was: object, is: object, news: string[], vipLevels?: [number, number]]>([
  [free, cards(2), ['报名费：资格卡*2']],
  [cards(1), cards(2), ['报名费：资格卡*2']],
  [cards(2), cards(1), []],
  [cards(2), free, []],
  [cards(2), cards(1, '金卡'), ['报名费：金卡*1']],
  [free, { ...cards(2), ...members }, [], [1, 1]], // who is a member still pays nothing
  [{ ...cards(2), ...members }, { ...cards(2), vip_free_level: 2 }, ['报名费：资格卡*2 / VIP2'], [1, 1]],
  [{ ...cards(2), ...members }, { ...cards(2), ...members }, ['报名费：资格卡*2 / VIP1'], [1, 0]], // not any more
  [{ entry_count: 3 }, { entry_count: 4 }, []],
  [
    { ...starts(2), address: '一楼' },
    { ...starts(3), address: '二楼' },
    ['开赛时间：2027年01月03日 19:30', '比赛地点：二楼'],
  ],
])('whoever has read %o hears of %o: %o', (was, is, news, [before, now] = [0, 0]) => {
  // Rows without levels use 0 twice, which makes nobody a member.
  expect(newsSince(termsFor(was, before), termsFor(is, now))).toEqual(news);
});

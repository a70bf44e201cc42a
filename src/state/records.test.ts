/*
 * Checks whose deals MatchRecordProvider picks from a team, and that a new match drops the team
 * before it. The cases share one holder, so each begins by setting the match anew.
 */
import { expect, test } from 'vitest';
import type { UserInfo } from '../models/account.ts';
import { decode } from '../models/fields.ts';
import { HandRecordDataV2 } from '../models/match_log.ts';
import { MatchLogRankData } from '../models/rankings.ts';
import { UserInfoProvider } from './account.ts';
import { read } from './holder.ts';
import { MatchRecordProvider } from './records.ts';

const records = read(MatchRecordProvider);

// In format 3 the team 5, 7, 8, 9 has the user in second place, so 7 is shown with the third
// member, 8, in the closed room.
test.each([
  [8, [5, 7], { uid: 7, closeRoomUid: null }],
  [8, [5, 6], { uid: 5, closeRoomUid: null }],
  [8, [], { uid: null, closeRoomUid: null }],
  [3, [5, 7, 8, 9], { uid: 7, closeRoomUid: 8 }],
  [3, [5, 6, 7, 9], { uid: 5, closeRoomUid: 7 }],
  [4, [5, 6, 8, 9], { uid: 5, closeRoomUid: 8 }],
  [4, [5], { uid: 5, closeRoomUid: null }],
])('whose deals are shown in format %i of the team %j, if the user is 7', (game_type, uids, shown) => {
  read(UserInfoProvider).initData({ user_id: 7 } as UserInfo);
  records.initHandRecordDataV2(decode(HandRecordDataV2, { id: 1, game_type }));
  records.initMatchLogRankData(decode(MatchLogRankData, { teamid: 3, groups: uids.map((uid) => ({ uid })) }));
  expect(records).toMatchObject({ matchId: 1, teamId: 3, ...shown });
  // Without a format or team of its own, the second match must show null, not what the first one
  // left.
  records.initHandRecordDataV2(decode(HandRecordDataV2, { id: 2 }));
  expect(records).toMatchObject({ matchId: 2, gameType: null, teamId: null, uid: null, closeRoomUid: null });
});

/*
 * Feeds server replies to the details and the score board of one match and checks what they then
 * hold. Each test starts with user 7 and a new pair of holders, and most send several replies in a
 * row, because what matters is which values a later reply replaces, keeps or clears. The replies
 * are partial objects put through `decode`, naming just the fields that the test is about.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { UserInfo } from '../models/account.ts';
import { decode } from '../models/fields.ts';
import { MatchDetailsSupplementaryData, MatchLiveListItemData } from '../models/match.ts';
import { MatchScoreboardData } from '../models/scoreboard.ts';
import { UserAuthInfo, UserInfoProvider } from './account.ts';
import { read } from './holder.ts';
import { MatchDetailsProvider, type MatchScoreboardProvider } from './match.ts';

let details: MatchDetailsProvider;
let scores: MatchScoreboardProvider;
const showMatch = (match: object) => details.initDetailsData(decode(MatchLiveListItemData, match));
/**
 * Reaches the score board alone. The match's own status and clock change only through
 * `initScoreBoardData` of the details.
 */
const showScores = (scoreboard: object) => scores.initData(decode(MatchScoreboardData, scoreboard));

beforeEach(() => {
  const me = { user_id: 7, user_token: 'x' } as UserInfo;
  // Both holders need the user: `userId` decides who is judge, creator or admin, while `uid` finds
  // the own seat among a team's players.
  read(UserInfoProvider).initData(me);
  read(UserAuthInfo).initData(me);
  details = new MatchDetailsProvider(1);
  // Taken from the details and not made apart, since the score board asks its match for the format
  // and the seat switch.
  scores = details.scoreboard;
});

test('who the user is in a match', () => {
  showMatch({ id: 1, referee_list: [3, 7], creator_user_id: 3, sign_switch: 2 });
  expect(details).toMatchObject({ isJudge: true, isCreator: false, isNeedSignIn: true, reward: null });
  // A reply without referees makes `isJudge` false again: these roles are worked out anew each
  // time, not carried over.
  showMatch({ id: 1, creator_user_id: 7 });
  expect(details).toMatchObject({ isJudge: false, isCreator: true, isNeedSignIn: false });
});

test('the organiser stays until another is named', () => {
  const organised = (extra: object) => details.initSupplementaryData(decode(MatchDetailsSupplementaryData, extra));
  organised({ admin_list: [7], union_info: { _id: 5, title: '南京赛区', image: 'zone.png' } });
  // The missing admin list ends the user's role as admin, but a missing zone is not written at
  // all, so number 5 stays.
  organised({ community_info: { _id: 6, title: '鼓楼赛馆' } });
  expect(details).toMatchObject({ isAdmin: false, unionId: 5, unionIcon: 'zone.png', communityName: '鼓楼赛馆' });
});

test('a team that has not played yet keeps what was known of its players', () => {
  const groups = [{ uid: '7', name: null, sid_real: 10012 }];
  showScores({
    signup_status: 3,
    team_data: { teamid: 1, team_name: '甲', groups, rounds: [{ sid_real: 10012, lvups: 2 }] },
  });
  expect(scores).toMatchObject({ canEnterGame: true, isEmptyTable: true, tableId: 12, lvups: 2 });
  expect(scores.teammates).toEqual([{ uid: '7', icon: null, name: '', sidReal: 10012, side: 1, seatNum: 12 }]);
  // With no round in either record, `latestRound` gives nothing: names and ids are replaced, while
  // table 12 and the players stay.
  showScores({ team_data: { teamid: 2, team_name: '乙', rounds: [] }, vs_team_data: { teamid: 3 } });
  expect(scores).toMatchObject({ canEnterGame: false, isEmptyTable: false, teamName: '乙', tableId: 12, vsTeamId: 3 });
});

const [east, south] = [10001, 20001];
/**
 * The one round matters: without it the players would not be taken over. The seat code serves as
 * team id, too.
 */
const seated = (seat: number, uid: string, lvups = 0) => ({
  teamid: seat,
  groups: [{ uid, sid_real: seat }],
  rounds: [{ sid_real: seat, lvups }],
});
const played = { match_status: 4, current_round: 1, round_status: 2 };
const paused = { match_status: 5, current_round: 1, round_status: 4 };
/**
 * Round 1 still counts as current while the seats of round 2 are there: `begunRound` is 1 and
 * `drawnRound` 2.
 */
const drawn = { match_status: 4, current_round: 1, round_status: 6 };

// Each row has the replies that follow a played round 1, then who is still found on the own and
// the other seat; an empty list means nobody. Seats are cleared when `drawnRound` differs from
// before, in either direction: a current round of 2 lifts it from 1 to 2, and a match that waits
// again drops it from 3 to 1.
test.each<[string, object[], (string | undefined)[]]>([
  ['is played', [{ ...played, current_round: 2 }], []],
  ['is played without an opponent', [{ ...played, current_round: 2, team_data: seated(east, '7') }], ['7']],
  ['is drawn', [drawn], []],
  ['is drawn, by a server that never counts', [{ ...drawn, current_round: null }], []],
  ['is still to be drawn', [5, 1].map((round_status) => ({ ...played, round_status })), ['7', '8']],
  [
    'is the first one again',
    [
      { ...played, current_round: 3, team_data: seated(east, '7') },
      { match_status: 3, round_status: 1 },
    ],
    [],
  ],
  ['may be drawn, as nobody tells in a pause', [paused], ['7', '8']],
  ['may be drawn, as the server is silent', [{}], ['7', '8']],
])('once the next round %s, the last one’s people are as true as that', (_, news, [own, vs]) => {
  showScores({ ...played, team_data: seated(east, '7'), vs_team_data: seated(south, '8', 3) });
  news.forEach(showScores);
  expect([scores.playerAt(east)?.uid, scores.playerAt(south)?.uid]).toEqual([own, vs]);
  // The levels belong to the seats and must go with them, or a new opponent would show the last
  // one's 3.
  expect(scores.vsLvups).toBe(vs ? 3 : null);
});

// Each row pairs a draw with the play that follows it. In the second, the draw already puts
// `drawnRound` at 2, so play in round 2 changes nothing. In the third, no number comes, and play
// counts as the round drawn last.
test.each([
  ['the first round', { match_status: 3, current_round: 1, round_status: 1 }, played],
  ['a later one', drawn, { ...played, current_round: 2 }],
  ['one that nobody counts', { round_status: 6 }, { round_status: 2 }],
])('who has a seat in %s keeps it until the next draw, also in a pause', (_, draw, play) => {
  showScores({ ...draw, team_data: seated(east, '7') });
  // None of these replies names a team, so the player can only come from what was kept.
  for (const news of [{ ...draw, match_status: 5, round_status: 4 }, draw, {}, play, { ...play, round_status: 3 }]) {
    showScores(news);
    expect(scores.playerAt(east)?.uid).toBe('7');
    expect(scores.isTeamAlone).toBe(false); // nobody has said so
  }
  showScores({ ...play, round_status: 6 });
  expect(scores.playerAt(east)).toBeUndefined();
});

test('whose sign-up is cancelled has no seat any more', () => {
  showMatch({ game_type: 8 });
  // An empty record of the other team differs from none: it says that there is no opponent, which
  // makes this a bye before the round is played.
  showScores({ team_data: { teamid: 1, groups: [{ uid: '7', sid_real: 10012 }] }, vs_team_data: {} });
  expect(scores).toMatchObject({ nextSeat: 10012, hasBye: true });
  showScores({});
  expect(scores).toMatchObject({ nextSeat: 0, hasBye: false });
});

test('in a match of two rooms, the state is that of the own room, which may change, until the user chooses', () => {
  // The match has state 1, the open room 2 and the closed one 3, so the number read shows where it
  // came from.
  const inRoom = (sid_real: number, rooms: object = { open: { round_status: 2 }, close: { round_status: 3 } }) =>
    showScores({ round_status: 1, ...rooms, team_data: { groups: [{ uid: '7', sid_real }] } });
  showMatch({ game_type: 7 });
  inRoom(15001);
  expect(scores.roundStatus).toBe(1);
  // No new score board is needed: the room is worked out on reading, from the format in the
  // details and seat 15001.
  showMatch({ game_type: 4 });
  expect(scores.roundStatus).toBe(3);
  inRoom(0); // the seats of the next round aren't drawn yet
  expect(scores.roundStatus).toBe(1);
  inRoom(10001);
  expect(scores.roundStatus).toBe(2);
  // From here the choice outweighs the own seat, which is still in the open room.
  scores.setIsOpenRoom(false);
  inRoom(10001);
  expect(scores.roundStatus).toBe(3);
  inRoom(10001, {}); // between two rounds they may have none
  expect(scores.roundStatus).toBe(1);
});

test('what is left of a round runs out between two score boards, also when details come, but not in a pause', () => {
  vi.useFakeTimers();
  const told = (match_status: number) => details.initScoreBoardData(decode(MatchScoreboardData, { match_status }));
  told(4);
  vi.advanceTimersByTime(4000);
  // The score board has already told a status, so these details leave the clock alone. Had they
  // restarted it, 100 would still be 100 and not 96.
  showMatch({ game_type: 8, match_status: 4 });
  expect([details.secondsLeft(100), details.secondsLeft(3)]).toEqual([96, 0]);
  // A pause returns the told seconds unreduced, however long ago they came.
  told(5);
  vi.advanceTimersByTime(4000);
  expect(details.secondsLeft(96)).toBe(96);
  vi.useRealTimers();
});

test('each team has its own levels in each room', () => {
  const team = (open: number, close: number) => ({
    rounds: [{ lvups: open + close, open: { lvups: open }, close: { lvups: close } }],
  });
  showScores({ team_data: team(1, 2), vs_team_data: team(4, 8) });
  expect(scores).toMatchObject({ lvups: 3, openRoomLvups: 1, closeRoomLvups: 2 });
  expect(scores).toMatchObject({ vsLvups: 12, vsOpenRoomLvups: 4, vsCloseRoomLvups: 8 });
});

test('what is known of a match goes with the last page that shows it', () => {
  // Two listeners stand for two pages. Only when the second leaves does `onUnseen` run, which
  // resets the details and clears the score board with them.
  const leave = [details.listen(() => {}), details.listen(() => {})];
  showMatch({ game_type: 4 });
  showScores({ current_round: 2 });
  leave[0]();
  expect(details.isLoaded).toBe(true);
  leave[1]();
  expect([details.isLoaded, scores.currentRound]).toEqual([false, null]);
});

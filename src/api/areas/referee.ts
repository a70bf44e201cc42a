import { BoardMode, SignupStatus } from '../../common/enums.ts';
import { AddRefereeEvent, LiveTablesEvent } from '../../common/events.ts';
import { call, change, changeOnce, changeTo } from '../call.ts';
import { endpoints } from '../endpoints.ts';
import { getMatchDetail } from './live.ts';

// What only the referees of a match may do. Without a table's id it concerns all tables; 0 is an id like any other.

/** The teams with one of these sign-up statuses. */
export const getLiveSignUpList = async (matchId: number, statuses: number[]) =>
  (
    await call(endpoints.getLiveSignUpList, {
      match_id: matchId,
      status: statuses.join(','),
      page: 1,
      pageSize: 9999,
    })
  ).list;

/** Signs a team up whether or not that is still possible; its captain comes first. */
export const matchSignUpByReferee = (matchId: number, userIds: number[]) =>
  changeOnce(
    endpoints.matchSignUpByReferee,
    { match_id: matchId, user_ids: userIds.join(','), force_signup: 1 },
    async () => {
      const teams = await getLiveSignUpList(matchId, [SignupStatus.signedUp, SignupStatus.signedIn]);
      return teams.some(
        ({ team_members: members }) =>
          members?.length === userIds.length && members.every(({ uid }) => uid !== null && userIds.includes(uid)),
      );
    },
  );

export const matchSignInByReferee = (matchId: number, teamIds: number[]) =>
  changeTo(
    endpoints.matchSignInByReferee,
    { match_id: matchId, team_ids: teamIds.join(',') },
    areAll(matchId, teamIds, SignupStatus.signedIn),
  );

export const matchCancelSignInByReferee = (matchId: number, teamIds: number[]) =>
  changeTo(
    endpoints.matchCancelSignInByReferee,
    { match_id: matchId, team_ids: teamIds.join(',') },
    areAll(matchId, teamIds, SignupStatus.signedUp),
  );

/** Whether these teams have that status, but for those who have left. */
const areAll = (matchId: number, teamIds: number[], status: number) => async () => {
  const listed = await getLiveSignUpList(matchId, [SignupStatus.signedUp, SignupStatus.signedIn]);
  const teams = listed.filter(({ team_id }) => team_id !== null && teamIds.includes(team_id));
  return teams.length > 0 && teams.every((team) => team.status === status);
};

/** The team forfeits the match. */
export const giveUpByByReferee = (matchId: number, teamId: number) =>
  call(endpoints.giveUpByByReferee, { match_id: matchId, team_id: teamId });

/** A player of the match, by user id or phone number. */
export const searchTeamUserByReferee = async (matchId: number, keyword: string) =>
  (await call(endpoints.searchTeamUserByReferee, { match_id: matchId, keyword })).userinfo;

/** A player's ticket, for whoever has lost it. */
export const getMatchSignUpQRCodeTextByReferee = (matchId: number, userId: number) =>
  call(endpoints.getMatchSignUpQRCodeTextByReferee, { match_id: matchId, user_id: userId });

export const stopMatch = (matchId: number, tableId: number | null = null) =>
  change(endpoints.stopMatch, { match_id: matchId, table_id: tableId }, LiveTablesEvent);

export const resumeMatch = (matchId: number, tableId: number | null = null) =>
  change(endpoints.resumeMatch, { match_id: matchId, table_id: tableId }, LiveTablesEvent);

/** Whoever has called from the table was helped. */
export const sendMatchCallRefereeFinish = (matchId: number, tableId: number) =>
  change(endpoints.sendMatchCallRefereeFinish, { match_id: matchId, table_id: tableId }, LiveTablesEvent);

type LevelUps = {
  matchId: number;
  teamId: number;
  tableId: number;
  /** From 1. */
  round: number;
  /** 1 East and West, 2 South and North. */
  position: number;
  levelUps: number;
};

/** How many levels a side has risen in a round. */
export const changeLevelUpsByReferee = ({ matchId, teamId, tableId, round, position, levelUps }: LevelUps) =>
  call(endpoints.changeLevelUpsByReferee, {
    match_id: matchId,
    team_id: teamId,
    table_id: tableId,
    round_id: round,
    position,
    lvups: levelUps,
  });

/** Settles the last deal of a table, which is the one of these players: in the order in which they went out. */
export const changeScoreByReferee = (matchId: number, userIds: string) =>
  call(endpoints.changeScoreByReferee, { match_id: matchId, finish_uid: userIds });

/** The round after this one (0 before the first) begins so many minutes later, or with 0 at once. */
export const setMatchStartTimeByReferee = (matchId: number, round: number, minutes: number) =>
  call(endpoints.setMatchStartTimeByReferee, { match_id: matchId, delay_time: minutes, round });

/** With a round, the first of which is 1, also what each team has reached in that one. */
export const getMatchRankByRound = async (matchId: number, { roundId }: { roundId?: number } = {}) =>
  (await call(endpoints.getMatchRankByRound, { match_id: matchId, round_id: roundId })).rankings;

/** What the screen of the venue shows. */
export const setBoardModeByReferee = (matchId: number, boardMode: BoardMode) =>
  changeTo(
    endpoints.setBoardModeByReferee,
    { match_id: matchId, board_mode: boardMode },
    async () => ((await getMatchDetail(matchId)).board_mode ?? BoardMode.realTimeStatus) === boardMode,
  );

/** Runs across all tables of the match. */
export const sendMatchBroadcastMessage = (matchId: number, content: string) =>
  call(endpoints.sendMatchBroadcastMessage, { match_id: matchId, msg_type: 1, msg_content: content });

export const getMatchRefereeList = async (matchId: number) =>
  (await call(endpoints.getMatchRefereeList, { match_id: matchId, page: 1, pageSize: 999 })).list;

export const addMatchReferee = (matchId: number, userId: number) =>
  changeOnce(
    endpoints.addMatchReferee,
    { match_id: matchId, user_id: userId },
    async () => (await getMatchRefereeList(matchId)).some(({ user_id }) => user_id === userId),
    AddRefereeEvent,
  );

/** By the `_id` of their entry in the list. */
export const removeMatchReferee = (matchId: number, id: string) =>
  changeOnce(
    endpoints.removeMatchReferee,
    { match_id: matchId, id },
    async () => (await getMatchRefereeList(matchId)).every(({ _id }) => _id !== id),
    AddRefereeEvent,
  );

// And what anybody else may do who works at a match

/** Lets a player in, by the scanned text of the ticket. */
export const staffCheckMatchTicket = (ticket: string) => call(endpoints.staffCheckMatchTicket, { qrcode_text: ticket });

/** Gives a seat device to its match, by the text that the device shows. */
export const scanQRCodeBindMatchDevice = (code: string) =>
  call(endpoints.scanQRCodeBindMatchDevice, { qrcode_text: code });

import { DirectionType, GameType, isOn, MatchStatus, RoundStatus, SignupStatus } from '../common/enums.ts';
import type { MatchDetailsSupplementaryData, MatchLiveListItemData } from '../models/match.ts';
import { getMatchAwardDataFromReward, type MatchAwardData } from '../models/match_rules.ts';
import { matchModeOf } from '../models/match_start.ts';
import { type MatchScoreboardData, type PlayerInfo, type TeamData, toPlayerInfo } from '../models/scoreboard.ts';
import { UserAuthInfo, UserInfoProvider } from './account.ts';
import { holderOf, read } from './holder.ts';
import { AbnormalEventProvider, JudgeTableProvider } from './referee.ts';
import { MatchRules } from './rules.ts';

const noDetails = {
  /** It has been called off, or never existed. */
  isGone: false,
  /** What the pages say of that. */
  goneText: '该赛事不存在或已取消',
  /** The hall has used the code for that. Its words may only mean that it is busy. */
  isGoneByCode: false,
  title: null as string | null,
  /** 1 online, 2 offline. */
  matchType: null as number | null,
  gameType: null as number | null,
  startTime: null as number | null,
  signupStatus: null as number | null,
  address: null as string | null,
  ruleExplain: null as string | null,
  reward: null as MatchAwardData[] | null,
  qualificationType: null as number | null,
  qualificationName: null as string | null,
  qualificationNum: null as number | null,
  /** What the user has last read of the entry fee, on its page. */
  readFee: null as string | null,
  totalRound: null as number | null,
  perRoundMode: null as number | null,
  perRoundCount: null as number | null,
  perRoundTime: null as number | null,
  perOverOption: null as string | null,
  maxEntryLimit: null as number | null,
  entryCount: null as number | null,
  matchStatus: null as number | null,
  /** When the seconds below were told, and all others that are left of something. */
  toldAt: 0,
  realAuthSwitch: null as number | null,
  /** When the phone learned that it is over. */
  endedAt: 0,
  /** With the match id it is the address of the match's tables. Some matches have none before they begin. */
  serverId: null as number | null,
  startLefttime: null as number | null,
  entryLefttime: null as number | null,
  entryStartLefttime: null as number | null,
  signLefttime: null as number | null,
  isJudge: null as boolean | null,
  isCreator: null as boolean | null,
  isNeedSignIn: null as boolean | null,
  entryMode: null as number | null,
  vipFreeLevel: null as number | null,
  hiddenNickSwitch: null as number | null,
  straightFlushTipsSwitch: null as number | null,
  playCardTipsSwitch: null as number | null,
  sortCardSwitch: null as number | null,
  playerMatchType: null as number | null,
  levelCardType: null as number | null,
  matchMode: null as number | null,
  isAdmin: null as boolean | null,
  deviceCount: null as number | null,
  cardPlayingMode: null as number | null,
  payTributeSwitch: null as number | null,
  randomAssignSeatSwitch: null as number | null,
  eliminateSwitch: null as number | null,
  showRealNameSwitch: null as number | null,
  /** 1 the platform, 2 a zone, 3 a venue, 4 a person. */
  matchLevel: null as number | null,
  unionId: null as number | null,
  unionName: null as string | null,
  unionIcon: null as string | null,
  communityId: null as number | null,
  communityName: null as string | null,
  communityIcon: null as string | null,
};

/**
 * A match as the user sees it. Each has a holder of its own, so that pages of several can lie above each other. What it
 * knows goes with the last page that shows the match. Switches hold the server's codes: 2 is on.
 */
export class MatchDetailsProvider extends holderOf(noDetails, MatchRules) {
  readonly scoreboard = new MatchScoreboardProvider(this);
  readonly abnormalEvents = new AbnormalEventProvider();
  readonly judgeTables = new JudgeTableProvider();

  constructor(readonly matchId: number) {
    super();
  }

  /** Until then only its id is known. */
  get isLoaded(): boolean {
    return this.gameType !== null;
  }

  /** What is left by now of the seconds that were told. In a pause the time stands still. */
  secondsLeft(told: number | null): number {
    const isRunning = this.toldAt > 0 && this.matchStatus !== MatchStatus.paused;
    return Math.max(0, (told ?? 0) - (isRunning ? (Date.now() - this.toldAt) / 1000 : 0));
  }

  /** After some rounds only the better players go on. */
  get eliminatesPlayers(): boolean {
    return this.gameType === GameType.singlePlayerPoints && isOn(this.eliminateSwitch);
  }

  initDetailsData(match: MatchLiveListItemData): void {
    const userId = read(UserInfoProvider).userId ?? 0;
    this.set({
      isGone: false, // the hall may only have been busy
      title: match.title,
      matchType: match.match_type,
      gameType: match.game_type,
      matchLevel: match.match_level,
      startTime: match.start_time,
      address: match.address,
      ruleExplain: match.rule_explain,
      qualificationType: match.qualification_type,
      qualificationName: match.qualification?.title ?? null,
      qualificationNum: match.qualification?.num ?? null,
      reward: match.reward?.map(getMatchAwardDataFromReward) ?? null,
      totalRound: match.total_round,
      perRoundMode: match.per_round_mode,
      perRoundCount: match.per_round_count,
      perRoundTime: match.per_round_time,
      perOverOption: match.per_over_option,
      realAuthSwitch: match.real_auth_switch,
      serverId: match.serverid || this.serverId, // a seat device may have heard it before
      isJudge: match.referee_list?.includes(userId) ?? false,
      isCreator: match.creator_user_id === userId,
      isNeedSignIn: isOn(match.sign_switch),
      entryMode: match.entry_mode,
      vipFreeLevel: match.vip_free_level,
      hiddenNickSwitch: match.hidden_nick_switch,
      straightFlushTipsSwitch: match.straight_flush_tips_switch,
      playCardTipsSwitch: match.play_card_tips_switch,
      sortCardSwitch: match.sort_card_switch,
      playerMatchType: match.player_match_type,
      levelCardType: match.level_card_type,
      matchMode: matchModeOf(match) ?? null,
      cardPlayingMode: match.card_playing_mode,
      payTributeSwitch: match.pay_tribute_switch,
      randomAssignSeatSwitch: match.random_assign_seat_switch,
      eliminateSwitch: match.eliminate_switch,
      showRealNameSwitch: match.show_realname_switch,
      // Once there is a score board it knows better: details that come late would turn the match back.
      ...(this.scoreboard.matchStatus === null && standing(match)),
    });
  }

  /** An organiser that the reply leaves out stays as it was. */
  initSupplementaryData({
    admin_list,
    device_count,
    union_info: union,
    community_info: community,
  }: MatchDetailsSupplementaryData): void {
    this.set({
      isAdmin: admin_list?.includes(read(UserInfoProvider).userId ?? 0) ?? false,
      deviceCount: device_count,
      ...(union && { unionId: union._id, unionName: union.title, unionIcon: union.image }),
      ...(community && {
        communityId: community._id,
        communityName: community.title,
        communityIcon: community.image,
      }),
    });
  }

  setGone = (words?: string) =>
    this.set({ isGone: true, goneText: words || noDetails.goneText, isGoneByCode: words === undefined });

  /** Whoever waits at a table isn't sent away on a suspicion. */
  get isCalledOff(): boolean {
    return this.isGone && this.isGoneByCode;
  }

  /** It has been over for a while: the last results are known, too, and nothing more will happen by itself. */
  get isAtRest(): boolean {
    return this.endedAt > 0 && Date.now() - this.endedAt > 60_000;
  }

  /** The score board is asked for every few seconds, and also tells about the match itself. */
  initScoreBoardData(scoreboard: MatchScoreboardData): void {
    this.scoreboard.initData(scoreboard);
    const isOver = scoreboard.match_status === MatchStatus.over;
    this.set({ ...standing(scoreboard), isGone: false, endedAt: isOver ? this.endedAt || Date.now() : 0 });
  }

  /** Nobody keeps it up to date any more. */
  protected override onUnseen(): void {
    this.set(noDetails);
    this.scoreboard.clearAll();
  }
}

/** How far the match is, and the user with it. */
const standing = (match: MatchLiveListItemData | MatchScoreboardData) => ({
  toldAt: Date.now(),
  matchStatus: match.match_status,
  entryCount: match.entry_count,
  maxEntryLimit: match.max_entry_limit,
  startLefttime: match.start_lefttime,
  entryLefttime: match.entry_lefttime,
  entryStartLefttime: match.entry_start_leftime,
  signLefttime: match.sign_lefttime,
  signupStatus: match.signup_status,
});

/** Who sits where in a round, and what they have reached there. */
const noSeats = {
  tableId: null as number | null,
  teammates: null as PlayerInfo[] | null,
  lvups: null as number | null,
  openRoomLvups: null as number | null,
  closeRoomLvups: null as number | null,
  vsTeamName: null as string | null,
  vsTeamId: null as number | null,
  vsTeammates: null as PlayerInfo[] | null,
  vsLvups: null as number | null,
  vsOpenRoomLvups: null as number | null,
  vsCloseRoomLvups: null as number | null,
};

/** The latest round that has begun, and the latest one whose seats are drawn. */
const noRounds = { begunRound: 0, drawnRound: 1 };

const noScores = {
  ...noSeats,
  ...noRounds,
  matchStatus: null as number | null,
  startLefttime: null as number | null,
  signLefttime: null as number | null,
  matchRoundStatus: null as number | null,
  currentRound: null as number | null,
  currentGame: null as number | null,
  roundLefttime: null as number | null,
  canEnterGame: null as boolean | null,
  teamName: null as string | null,
  teamId: null as number | null,
  /** All that is told of the own team. */
  ownTeam: null as TeamData | null,
  unfinishedTableNum: null as number | null,
  isEmptyTable: null as boolean | null,
  /** A record of the other team is there, also if it is empty. */
  isOpponentTold: false,
  breakLefttime: null as number | null,
  /** A `TeamState`. */
  rankState: null as number | null,
  rank: null as number | null,
  openRoomRoundStatus: null as number | null,
  closeRoomRoundStatus: null as number | null,
  /** The code of the user's own seat; 0 before it is drawn. */
  ownSeat: 0,
  /** Set once the user has chosen which of two rooms to look at. */
  choosesOpenRoom: null as boolean | null,
};

/** The live score board of a match, seen from the own team. */
export class MatchScoreboardProvider extends holderOf(noScores) {
  constructor(private readonly match: MatchDetailsProvider) {
    super();
  }

  /** Of the two rooms of a four-person team match, the one that is shown. It is that of the own seat until the user chooses. */
  get isOpenRoom(): boolean | null {
    const hasSeat = this.ownSeat && this.match.isFourPersonTeamMatch;
    return this.choosesOpenRoom ?? (hasSeat ? DirectionType.isOpenRoom(this.ownSeat) : null);
  }

  /**
   * Nobody plays against the user in this round, or in the next one as soon as its seats are drawn. Before a round the other
   * team may only not be named yet: nobody stays away from the table for that.
   */
  get hasBye(): boolean {
    return this.ownSeat > 0 && this.isTeamAlone;
  }

  /** The same for the own team, which at a seat device is that of whoever is to sit there. */
  get isTeamAlone(): boolean {
    // In a pause, only the tables that still play tell a round from what comes after it.
    const isPlayed = RoundStatus.isPlayed(this.matchRoundStatus) || (this.isPaused && this.unfinishedTableNum);
    return Boolean(this.ownTeam && this.isEmptyTable && (this.isOpponentTold || isPlayed));
  }

  /** The match, or the own table. */
  get isPaused(): boolean {
    return this.matchStatus === MatchStatus.paused || this.matchRoundStatus === RoundStatus.paused;
  }

  /** The own seat in the round that is waited for; 0 until it is certain. In a pause, a seat may be that of any round. */
  get nextSeat(): number {
    const isDrawn = !isOn(this.match.randomAssignSeatSwitch) || (this.signLefttime ?? 0) <= 0;
    return isDrawn && RoundStatus.isWaiting(this.matchRoundStatus ?? RoundStatus.waiting) ? this.ownSeat : 0;
  }

  /**
   * In a four-person team match each room may have a state of its own while a round is played. Until any is known, the
   * first round is waited for.
   */
  get roundStatus(): number {
    const ofRoom = this.isOpenRoom ? this.openRoomRoundStatus : this.closeRoomRoundStatus;
    return (this.isOpenRoom === null ? null : ofRoom) ?? this.matchRoundStatus ?? RoundStatus.waiting;
  }

  initData(scoreboard: MatchScoreboardData): void {
    const { detail, open, close, team_data: team, vs_team_data: vsTeam } = scoreboard;
    const rounds = latestRounds(this, scoreboard);
    this.set({
      ...(rounds.drawnRound !== this.drawnRound && noSeats),
      ...rounds,
      matchStatus: scoreboard.match_status,
      startLefttime: scoreboard.start_lefttime,
      signLefttime: scoreboard.sign_lefttime,
      currentRound: scoreboard.current_round,
      currentGame: scoreboard.current_game,
      roundLefttime: scoreboard.round_lefttime,
      unfinishedTableNum: scoreboard.unfinished_table_num,
      breakLefttime: scoreboard.break_lefttime,
      matchRoundStatus: scoreboard.round_status,
      canEnterGame: scoreboard.signup_status === SignupStatus.signedIn,
      isEmptyTable: vsTeam?.teamid == null,
      isOpponentTold: vsTeam !== null,
      ...(detail && { rank: detail.rank, rankState: detail.state }),
      openRoomRoundStatus: open?.round_status ?? null,
      closeRoomRoundStatus: close?.round_status ?? null,
      ownTeam: team,
      ...ownFigures(team),
      ...otherTeam(vsTeam),
    });
  }

  /** Whoever it names for a seat, of the own team and the other one. */
  playerAt = (seat: number | null): PlayerInfo | undefined =>
    [...(this.teammates ?? []), ...(this.vsTeammates ?? [])].find(({ sidReal }) => sidReal === seat);

  setIsOpenRoom = (choosesOpenRoom: boolean) => this.set({ choosesOpenRoom });

  clearAll(): void {
    this.set(noScores);
  }
}

/**
 * Seats are drawn while the round before still counts as the current one. In a pause nobody tells whether they are, and not
 * every server counts its rounds: silence changes nothing.
 */
function latestRounds(
  known: typeof noRounds,
  { match_status, current_round, round_status }: MatchScoreboardData,
): typeof noRounds {
  if (MatchStatus.isWaiting(match_status)) return noRounds; // a match may also begin anew
  const isPlayed = RoundStatus.isPlayed(round_status) || round_status === RoundStatus.resting;
  const begunRound = Math.max(known.begunRound, current_round || (isPlayed ? known.drawnRound : 0));
  const drawnRound = begunRound + Number(round_status === RoundStatus.seated);
  return { begunRound, drawnRound: Math.max(known.drawnRound, drawnRound) };
}

/** Before a team has played a round, only its name is known. */
function latestRound(team: TeamData) {
  const round = team.rounds?.at(-1);
  return round && { round, players: (team.groups ?? []).map(toPlayerInfo) };
}

function ownFigures(team: TeamData | null): Partial<typeof noScores> {
  if (!team) return { ownSeat: 0 };
  const latest = latestRound(team);
  const { uid } = read(UserAuthInfo);
  return {
    teamName: team.team_name,
    teamId: team.teamid,
    ownSeat: team.groups?.find((player) => uid !== null && player.uid === String(uid))?.sid_real ?? 0,
    ...(latest && {
      tableId: DirectionType.getSeatNum(latest.round.sid_real),
      teammates: latest.players,
      lvups: latest.round.lvups,
      openRoomLvups: latest.round.open?.lvups ?? null,
      closeRoomLvups: latest.round.close?.lvups ?? null,
    }),
  };
}

function otherTeam(team: TeamData | null): Partial<typeof noScores> {
  if (!team) return {};
  const latest = latestRound(team);
  return {
    vsTeamName: team.team_name,
    vsTeamId: team.teamid,
    ...(latest && {
      vsTeammates: latest.players,
      vsLvups: latest.round.lvups,
      vsOpenRoomLvups: latest.round.open?.lvups ?? null,
      vsCloseRoomLvups: latest.round.close?.lvups ?? null,
    }),
  };
}

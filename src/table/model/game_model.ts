import { CardType, cardTypeConvert, cardTypeLocalConvert, Hand } from '../../cards/index.ts';
import {
  DirectionType,
  GameType,
  isOn,
  LevelCardType,
  MagicCardValue,
  MatchType,
  seatName,
  TableState,
} from '../../common/enums.ts';
import type { Message } from '../../net/codec.ts';
import {
  JoinTableFailCode,
  type PBClientSetResult,
  type PBDealCard,
  type PBDealFlopCards,
  type PBFinalGame,
  type PBGameStartGuandan,
  type PBGuandanCancelReady,
  type PBGuandanReady,
  type PBJoinTableFail,
  type PBListMatchCmsPushMessage,
  type PBLookerList,
  type PBMatchLiveTeamResult,
  type PBPlayer,
  type PBPlayerSit,
  type PBPlayerStand,
  type PBSeatGuandan,
  PBTableIndex,
  type PBTableInfoGuandan,
  type PBUpdateSeat,
} from '../../net/generated/messages.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { hearScoreboard, isPaused, type Memory, nothing, read, secondsLeft, silence, tellers } from './known.ts';
import { ResultState, SeatTurn, type TableHandlers } from './table_messages.ts';

/** The four server seats. */
export const seats = [1, 2, 3, 4] as const;

/** What a snapshot starts from; the rest of the model outlives it. */
const noTable = () => ({
  mTableInfo: undefined as PBTableInfoGuandan | undefined,
  /** The last record of each server seat; a free seat has none. */
  mSeatMap: new Map<number, PBSeatGuandan>(),
  /** The local seat of each server seat: 0 the own place at the bottom, then right, top and left. */
  mSeatIdxMap: new Map<number, number>(),
  /** The user's server seat, −1 for a spectator. */
  mSelfSeatIdx: -1,
  mTeammateSeatIdx: -1,
  /** A `TableState`, −1 without a table. */
  mGameState: -1,
  /** The game type, 6 for an online selection match. */
  mMatchType: -1,
  mTableId: -1,
  mMatchName: '',
  mAllTimeBank: 0,
  mTotalRound: 0,
  mPerRound: 0,
  mNowRound: 0,
  mNowPer: 0,
  /** The level card of this deal, and the levels of the sides of seats 1 and 3, and 2 and 4. */
  mMagicCard: 0,
  mMagicCard13: 0,
  mMagicCard24: 0,
  /** Who has gone out, in order. */
  mFinishUid: [] as number[],
  /** The play to beat; empty for a free lead. */
  mLastCards: [] as number[],
  mLastCardType: -1,
  /** A seat leads anew: the next play clears the table first. */
  mIsClearPlayArea: false,
  /** The user has declared to be ready. */
  isReady: false,
  /** The server plays the user's cards, until the deal is over. */
  isTrusteeship: false,
});

const matchSettings = {
  isOfflineMatch: false,
  isHiddenNickSwitch: false,
  hintBtnSwitch: false,
  oneTidyBtnSwitch: false,
  straightFlushBtnSwitch: false,
  isAdmin: false,
  /** Players hold real cards, and the table only records. */
  isHandGrabbedCard: false,
  /** 1 random, 2 always two, 3 levels rise in order. */
  levelCardType: 0,
  /** The level at which the match ends. */
  perOverOption: '6',
  isShowRealName: false,
};

const Fields = class {
  constructor() {
    Object.assign(this, noTable(), matchSettings);
  }
} as new () => ReturnType<typeof noTable> & Readonly<typeof matchSettings>;

/**
 * The state of one table. Each message of the server is recorded here before anything is drawn, so every view reads a
 * model that is up to date.
 */
export class GameModel extends Fields implements Partial<TableHandlers> {
  /** The table's address: server and match. Some matches get their server (0) only when they begin. */
  tableIndex = new PBTableIndex();
  readonly mMaxPlayer = 4;
  /** The table view stands and may be touched. */
  isUiFinish = false;
  /** No pause is running out, so that the match can be resumed. */
  pauseLeftTimeIsEnd = true;
  lookerList: PBPlayer[] = [];
  /** What the board panel opens on: 1 its information, 2 the ranking. */
  boardInfoTab: 1 | 2 = 1;
  /** Offer a choice when a play reads several ways. */
  isMultiCardTypeSelect = false;
  isReplay = false;
  /** How the last deal has ended, until the next one. */
  mFinalGame?: PBFinalGame;
  /** Round and deal whose result the user has begun to enter. */
  private enteredDeal?: string;
  mHorseRaceLampText = '';
  /** What the app knows of the live match that is played here… */
  match!: MatchDetailsProvider;
  /** …what table and hall have said of how it goes on, and what is true of that. */
  private memory = silence;
  known = nothing;

  constructor(private readonly globalData: { uid?: number }) {
    super();
  }

  initMatch(): void {
    const { match } = this;
    const { serverId, matchId, gameType } = match;
    if (gameType === null) throw new Error('The match of this table is not known');
    this.tableIndex = new PBTableIndex({ flag: serverId ?? 0, mid: matchId });
    this.mMatchType = gameType;
    const settings: typeof matchSettings = {
      isOfflineMatch: match.matchType === MatchType.offline,
      isHiddenNickSwitch: isOn(match.hiddenNickSwitch),
      hintBtnSwitch: isOn(match.playCardTipsSwitch),
      oneTidyBtnSwitch: isOn(match.sortCardSwitch),
      straightFlushBtnSwitch: isOn(match.straightFlushTipsSwitch),
      isAdmin: Boolean(match.isAdmin || match.isCreator),
      isHandGrabbedCard: match.isPokerCard,
      levelCardType: match.levelCardType ?? LevelCardType.random,
      perOverOption: match.perOverOption ?? '6',
      isShowRealName: isOn(match.showRealNameSwitch),
    };
    Object.assign(this, settings);
  }

  /** A recorded deal tells all that its table needs. */
  initReplay({ magicCard, selfSeat }: { magicCard: number; selfSeat: number }, isShowRealName: boolean): void {
    this.isReplay = true;
    Object.assign(this, { isShowRealName } satisfies Partial<typeof matchSettings>);
    this.mMagicCard = magicCard;
    this.mSelfSeatIdx = selfSeat;
    this.setSeatIdxMap(selfSeat);
  }

  // What the server tells

  /** Records a message: what it says of the table, by the operation of its name here, and then what it says of the match. */
  hear(name: keyof TableHandlers, message: Message): void {
    (this as Partial<TableHandlers>)[name]?.(message as never);
    const teller = tellers[name];
    if (teller) this.remember(teller(this.memory, message as never, this));
  }

  hearScoreboard(isOwn: boolean): void {
    this.remember(hearScoreboard(this.memory, this, isOwn));
  }

  /** Somebody else plays here now. */
  forget = () => this.remember(silence);

  private remember(memory: Memory): void {
    if (memory !== this.memory) this.known = read(memory, this.known);
    this.memory = memory;
  }

  onTableInfoMsg(info: PBTableInfoGuandan): void {
    const isSameDeal = info.round === this.mNowRound && info.games === this.mNowPer;
    if (!TableState.isHidden(info.state) || (this.hasTable && !isSameDeal)) this.mFinalGame = undefined;
    Object.assign(this, noTable(), {
      mTableInfo: info,
      mGameState: info.state,
      mMatchType: info.matchType,
      mMatchName: info.matchName,
      mAllTimeBank: info.timeBank,
      mFinishUid: [...info.finishUid],
      mTableId: info.tid,
      mTotalRound: info.totalRoundNum,
      mPerRound: info.gamesPerRound,
      mNowRound: info.round,
      mNowPer: info.games,
      mMagicCard: info.magicCard,
      mMagicCard13: info.magicCard13,
      mMagicCard24: info.magicCard24,
    } satisfies Partial<GameModel>);
    this.resetSeatIdxMap();
    for (const seat of info.seatInfos) {
      this.mSeatMap.set(seat.sid, seat);
      if (!this.isSelf(seat.player.uid)) continue;
      this.mSelfSeatIdx = seat.sid;
      this.isReady = seat.hasReady;
      this.isTrusteeship = seat.isTrusteeship && info.state === TableState.playing; // else it was the deal before
      this.setSeatIdxMap(seat.sid);
    }
    this.findTeammate();
    const turn = this.mSeatMap.get(info.pos);
    const last = this.mSeatMap.get(info.lastPos);
    // Whoever leads for a partner who is out may find the partner's play still named as the last one.
    if (info.lastPos === info.pos || (turn && isLead(turn))) {
      this.clearLastPlay();
    } else if (last && info.lastPos !== this.mSelfSeatIdx) {
      this.mLastCards = last.outcards;
      this.mLastCardType = last.outcardstype;
    }
  }

  onPlayerSitMsg({ seatInfo }: PBPlayerSit): void {
    if (this.isSelf(seatInfo.player.uid)) this.mSelfSeatIdx = seatInfo.sid;
    this.mSeatMap.set(seatInfo.sid, seatInfo);
    this.findTeammate();
  }

  onPlayerStandMsg({ sid }: PBPlayerStand): void {
    this.isReady = false;
    this.mSeatMap.delete(sid);
    if (sid === this.mSelfSeatIdx) this.mSelfSeatIdx = -1;
  }

  onPlayerReadyedMsg({ uid }: PBGuandanReady): void {
    if (this.isSelf(uid)) this.isReady = true;
  }

  onCancelReadyedMsg({ uid }: PBGuandanCancelReady): void {
    if (this.isSelf(uid)) this.isReady = false;
  }

  onGameStartMsg(start: PBGameStartGuandan): void {
    this.mFinalGame = undefined;
    this.mGameState = start.state;
    this.mMagicCard = start.magicCard;
    this.mMagicCard13 = start.magicCard13;
    this.mMagicCard24 = start.magicCard24;
    this.mNowRound = start.round;
    this.mNowPer = start.games;
    this.mLastCards = [];
    this.mFinishUid = [];
    this.isTrusteeship = false;
  }

  onUpdateSeatMsg({ state, seatInfo }: PBUpdateSeat): void {
    this.mGameState = state;
    if (isLead(seatInfo)) this.clearLastPlay();
    this.mSeatMap.set(seatInfo.sid, seatInfo);
  }

  /** Whoever leads has nothing to beat. What lies on the table stays until then. */
  private clearLastPlay(): void {
    this.mLastCards = [];
    this.mIsClearPlayArea = true;
  }

  onDealCardMsg({ state }: PBDealCard): void {
    this.mGameState = state;
  }

  onDealFlopCardsMsg({ cards, cardstype, finishNum, sid }: PBDealFlopCards): void {
    if (cards.length) {
      this.mLastCards = cards;
      this.mLastCardType = cardstype;
    }
    const player = this.mSeatMap.get(sid)?.player;
    if (finishNum && player) this.mFinishUid.push(player.uid);
  }

  /** It is an answer: whatever it holds, the server plays. */
  onMatchLiveTrustMsg(): void {
    this.isTrusteeship = true;
  }

  onSetResultMsg({ state }: PBClientSetResult): void {
    if (state === ResultState.submitted) this.mGameState = TableState.confirming;
    if (state === ResultState.disputed) this.mGameState = TableState.disputed;
  }

  onFinalGameMsg(result: PBFinalGame): void {
    this.mFinalGame = result;
    this.mFinishUid = [];
  }

  onMatchCmsPushMessageMsg({ content }: PBListMatchCmsPushMessage): void {
    this.mHorseRaceLampText = content;
  }

  onLookerListNotifyMsg({ lookers }: PBLookerList): void {
    this.lookerList = lookers;
  }

  onJoinTableFail(fail: PBJoinTableFail): void {
    this.mMatchName = fail.matchName || this.mMatchName;
    if (fail.code !== JoinTableFailCode.JoinTableFailCode_NotAssignTable) return;
    this.mGameState = -1;
    this.mFinalGame = undefined;
    this.mTotalRound = fail.totalRoundNum || this.mTotalRound;
    this.mPerRound = fail.gamesPerRound || this.mPerRound;
  }

  private get nameOfDeal(): string {
    return `${this.mNowRound}/${this.mNowPer}`;
  }

  /** The user begins to enter how this deal has ended. */
  enterResult(): void {
    this.enteredDeal = this.nameOfDeal;
  }

  /** Lost lines and graphics don't take away what is chosen already. */
  get isEnteringResult(): boolean {
    return this.mGameState === TableState.handGrabbed && !this.known.isDone && this.enteredDeal === this.nameOfDeal;
  }

  get hasTable(): boolean {
    return this.mGameState !== -1;
  }

  /** The table has ended a deal. */
  get isSettled(): boolean {
    return this.mFinalGame !== undefined || TableState.isHidden(this.mGameState);
  }

  // How the match stands

  get mMatchState(): number {
    return this.known.state;
  }

  /** So many seconds it stays where it is. */
  get secondsLeft(): number {
    return secondsLeft(this.known);
  }

  get mMatchIsPause(): boolean {
    return isPaused(this.known);
  }

  get mLeftTableNum(): number {
    return this.known.tables;
  }

  get mTeamResult(): PBMatchLiveTeamResult | undefined {
    return this.known.result;
  }

  // Who sits where

  isSelf = (uid: number) => uid !== 0 && uid === this.globalData.uid;

  get isSpectator(): boolean {
    return this.mSelfSeatIdx === -1;
  }

  get selfSeat(): PBSeatGuandan | undefined {
    return this.mSeatMap.get(this.mSelfSeatIdx);
  }

  /** Turns the table until the given server seat is at the bottom. */
  setSeatIdxMap(selfSeat: number): void {
    const bottom = selfSeat >= 1 && selfSeat <= 4 ? selfSeat : 1;
    for (const seat of seats) this.mSeatIdxMap.set(seat, (seat - bottom + 4) % 4);
  }

  resetSeatIdxMap(): void {
    this.setSeatIdxMap(1);
  }

  getLocalIdxFromServerIdx(serverSeat: number): number {
    return this.mSeatIdxMap.get(serverSeat) ?? 0;
  }

  getSidByUid(uid: number): number {
    return seats.findLast((seat) => this.mSeatMap.get(seat)?.player.uid === uid) ?? -1;
  }

  private findTeammate(): void {
    this.mTeammateSeatIdx = this.mSelfSeatIdx > 2 ? this.mSelfSeatIdx - 2 : this.mSelfSeatIdx + 2;
  }

  /** What the table calls a player. An organiser can want real names, or none at all. */
  nameOf({ name, nick }: Pick<PBPlayer, 'name' | 'nick'>): string {
    if (this.isHiddenNickSwitch) return '运动员';
    return (this.isShowRealName && name) || nick;
  }

  // What kind of match it is

  /** Tables are paired for each round; whoever finds an empty seat there has no opponents. */
  hasBye = () => this.mMatchType !== GameType.fourPersonIndividual && this.mSeatMap.size < seats.length;
  isFourTeamMatch = () => GameType.isTeamOfFour(this.mMatchType);
  isSingleMatch = () => this.mMatchType === GameType.singlePlayerPoints;
  isHasTeamName = () => GameType.isMulti(this.mMatchType);
  /** The online match whose first deal waits until all have sat down and are ready. */
  isWaitingRoom = () =>
    this.mMatchType === GameType.fourPersonIndividual &&
    this.mGameState === TableState.waiting &&
    this.mNowRound === 1 &&
    this.mNowPer === 1;

  /** Elsewhere the chief referee sees to it. */
  mayPause = () =>
    this.isAdmin && this.mMatchType === GameType.fourPersonIndividual && this.mGameState !== TableState.waiting;

  // How things are called

  /** The seat of a code, as 东区3号位 in team matches and as 3号桌-东位 in the others. */
  getDirectionTableStr(sidReal: number): string {
    const direction = seatDirection(sidReal);
    const code = sidReal - sideOfCode(sidReal) * 10000;
    const number = code > 5000 ? code - 5000 : code; // the second room counts on
    return seatName(direction, number, this.mMatchType);
  }

  gradeCardStr(value: number): string {
    const rank = value & 0xff;
    return { 11: 'J', 12: 'Q', 13: 'K', 14: 'A' }[rank] ?? String(rank);
  }

  levelStr = (levelUps: number) => MagicCardValue.getFinalLevelName(this.perOverOption, levelUps);

  convertToChineseNumbers = (text: string | number) =>
    String(text).replace(/\d/g, (digit) => '零一二三四五六七八九'[Number(digit)]);

  // The play on the table

  /** What must be beaten, as its player meant it. Whoever leads has nothing to beat. */
  get playToBeat(): Hand | undefined {
    if (!this.mLastCards.length) return undefined;
    const refType = cardTypeLocalConvert(this.mLastCardType);
    const play = Hand.createFromValues(this.mLastCards, this.mMagicCard, { refType });
    const readings = [play, ...play.variants()];
    const isMeant = (reading: Hand) => this.areArraysEqual(reading);
    return readings.find(isMeant) ?? readings.find(({ type }) => type === refType) ?? play;
  }

  /** What the selected cards are on this table: a play, several that the player can choose from, or none that counts. */
  readPlay(values: readonly number[]): { play: Hand } | { choice: Hand[] } | undefined {
    const { playToBeat } = this;
    let play = Hand.createFromValues(values, this.mMagicCard);
    if (play.type === CardType.ambiguity) {
      if (!playToBeat) return { choice: play.readings() };
      play = Hand.createFromValues(values, this.mMagicCard, { refType: playToBeat.type });
    }
    if (play.type === CardType.invalid || (playToBeat && play.compareTo(playToBeat) <= 0)) return undefined;
    const others = this.isMultiCardTypeSelect ? play.variants(playToBeat) : [];
    return others.length ? { choice: [...others, play] } : { play };
  }

  /** Whether a reading is the play that lies on the table; its suits don't count. */
  areArraysEqual({ cards, type }: Hand): boolean {
    const last = this.mLastCards;
    if (cards.length !== last.length) return false;
    if (!cards.length) return true;
    const sameRank = cards.every((card, i) => (card.value & 0xff) === (last[i] & 0xff));
    return sameRank && cardTypeConvert(type) === this.mLastCardType;
  }
}

const isLead = ({ state }: PBSeatGuandan) => state === SeatTurn.leads || state === SeatTurn.leadsForPartner;

/** Codes outside the four sides count to the nearest. */
const sideOfCode = (sidReal: number) => Math.min(4, Math.max(1, Math.floor(sidReal / 10000)));

/** The side of a seat code: 东, 南, 西 or 北. */
export const seatDirection = (sidReal: number) => DirectionType.getText(sideOfCode(sidReal));

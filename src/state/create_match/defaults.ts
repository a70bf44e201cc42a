import {
  CardPlayingMode,
  EntryMode,
  GameType,
  LevelCardType,
  MatchLevel,
  MatchMode,
  MatchType,
  noLimit,
  PerOverOption,
  PerRoundMode,
  PlayerMatchType,
  QualificationType,
  Switch,
} from '../../common/enums.ts';
import { fitText, textLimits } from '../../common/text_limits.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { BasicParam, MatchSettings } from './draft.ts';
import { QualificationOption } from './options.ts';

type Defaults = Partial<MatchSettings>;

const steps = '取得头游、二游,升3级，\n取得头游、三游,升2级，\n取得头游、四游,升1级，\n';
const pointsRule = `${steps}每轮比赛胜者积2分、负者积0分，平则各积1分，\n弃权方积分级差分为0分。其对手非弃权方本轮积分为2分，级差分为17分。\n排名依次根据总积分、级差分、胜轮数、升级数、对手分和上一轮排名确定名次。`;

/** How each format begins, by `GameType`. */
const formats: Record<number, Defaults> = {
  [GameType.doubleMatchPoints]: {
    entryMode: EntryMode.team,
    ruleExplain: '首轮随机，瑞士移位',
    scoreRule: `${steps}排名依次根据场分、平均得分率、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。`,
    perRoundCount: 4,
    levelCardType: LevelCardType.random,
  },
  [GameType.fourPersonSwiss]: {
    entryMode: EntryMode.team,
    ruleExplain: '分开室和闭室，首轮随机，瑞士移位',
    scoreRule: `${steps}排名依次根据级差分、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。`,
    perRoundCount: 4,
    levelCardType: LevelCardType.random,
  },
  [GameType.fourPersonIndividual]: {
    entryMode: EntryMode.alone,
    scoreRule: `${steps}排名根据升级数确定名次。`,
    maxEntryLimit: 4,
    totalRound: 1,
    perRoundCount: 6,
    levelCardType: LevelCardType.random,
    perRoundMode: PerRoundMode.perRoundCount,
    perOverOption: PerOverOption.A,
    overGraded: 1,
    playerMatchType: PlayerMatchType.clockwise,
    matchMode: MatchMode.startWhenFullPerson,
    dragCardSwitch: Switch.off,
    spectatorShowHandSwitch: Switch.off,
    payTributeSwitch: Switch.off,
    randomAssignSeatSwitch: Switch.off,
  },
  [GameType.singlePlayerPoints]: {
    entryMode: EntryMode.alone,
    ruleExplain: '每轮随机',
    scoreRule: pointsRule,
    perRoundCount: 4,
    levelCardType: LevelCardType.random,
    perRoundMode: PerRoundMode.perRoundCount,
    perOverOption: PerOverOption.A,
    eliminateSwitch: Switch.off,
    eliminate: [1, 2, 3].map((round) => ({ round, percent: 50 })),
    payTributeSwitch: Switch.off,
  },
  [GameType.doubleTeams]: {
    entryMode: EntryMode.team,
    ruleExplain: '首轮随机，瑞士移位',
    scoreRule: pointsRule,
    perRoundCount: 7,
    levelCardType: LevelCardType.levelUp,
    perRoundMode: PerRoundMode.perRoundOver,
    perOverOption: PerOverOption.A,
    perRoundTime: noLimit,
    payTributeSwitch: Switch.off,
  },
};

/** Matches of other formats can be played, but neither made nor changed here. */
export const isOffered = (gameType: number | null): boolean => gameType !== null && gameType in formats;

const everyFormat: Defaults = {
  cardPlayingMode: CardPlayingMode.devices,
  outCardTime: 15,
  reward: [],
  openIcon: false,
  hiddenNickSwitch: Switch.off,
  publicSwitch: Switch.on,
  realAuthSwitch: Switch.off,
  showRealnameSwitch: Switch.off,
};

/** What all have but the individual competition, which begins as soon as four are there. */
const scheduled: Defaults = {
  qualificationOption: QualificationOption.free,
  qualificationType: QualificationType.free,
  vipFreeLevel: 0,
  maxEntryLimit: 0,
  totalRound: 4,
  perRoundReadyTime: [1, 2, 3].map((round) => ({ round, seconds: 120 })),
  randomAssignSeatSwitch: Switch.on,
};

/** Sign-up is open from now until the start, in half an hour. */
export function nextHalfHour() {
  const now = KtTimeUtil.getNow();
  const [entryTime, startTime] = [now, now + 1_800_000].map(KtTimeUtil.timeFormatByMilliSecond);
  return { entryTime, entryDeadline: startTime, startTime };
}

/** Nobody has to sign in, but the times are ready for it. */
const signIn = ({ entryTime, entryDeadline }: ReturnType<typeof nextHalfHour>): Defaults => ({
  signSwitch: Switch.off,
  signStartTime: entryTime,
  signEndTime: entryDeadline,
});

/** Who holds the match, and where. */
export type ConfigContent = { name: string; address: string };

/** The settings of a new match. */
export function defaultsOf(
  { gameType, matchLevel, matchType }: BasicParam,
  { name, address }: ConfigContent,
): Defaults {
  const isOnline = matchType === MatchType.online;
  const isIndividual = gameType === GameType.fourPersonIndividual;
  const isPersonal = isIndividual && matchLevel === MatchLevel.personal;
  const hasAids = isOnline && (gameType === GameType.singlePlayerPoints || gameType === GameType.doubleTeams);
  const times = nextHalfHour();
  return {
    ...everyFormat,
    ...(!isIndividual && { ...scheduled, ...times, ...(!isOnline && signIn(times)) }),
    ...(hasAids && { straightFlushTipsSwitch: Switch.on, playCardTipsSwitch: Switch.on, sortCardSwitch: 2 }),
    ...formats[gameType],
    title: fitText(textLimits.title, name, isPersonal ? '的赛事' : '赛事'),
    address: isOnline || isPersonal ? null : fitText(textLimits.address, address),
    organizer: isPersonal ? null : [fitText(textLimits.organizer, name)],
  };
}

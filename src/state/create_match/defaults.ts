/*
 * Puts together the settings with which the form of a new match begins. They are laid over each
 * other in layers: what is usual, the hours, what online or offline play adds, what the format
 * changes, and last the texts made from the organiser's name and address. Whatever the match has
 * no setting for is then dropped. The table of formats also decides which of them can be made here
 * at all.
 */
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
import { hasSetting } from './request.ts';

type Defaults = Partial<MatchSettings>;

/**
 * It ends in a line break, so that the ranking rule put behind it starts on a line of its own.
 */
const steps = '取得头游、二游,升3级，\n取得头游、三游,升2级，\n取得头游、四游,升1级，\n';
const pointsRule = `${steps}每轮比赛胜者积2分、负者积0分，平则各积1分，\n弃权方积分级差分为0分。其对手非弃权方本轮积分为2分，级差分为17分。\n排名依次根据总积分、级差分、胜轮数、升级数、对手分和上一轮排名确定名次。`;

/** What is special about each format, by `GameType`. */
const formats: Record<number, Defaults> = {
  [GameType.doubleMatchPoints]: {
    ruleExplain: '首轮随机，瑞士移位',
    scoreRule: `${steps}排名依次根据场分、平均得分率、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。`,
  },
  [GameType.fourPersonSwiss]: {
    ruleExplain: '分开室和闭室，首轮随机，瑞士移位',
    scoreRule: `${steps}排名依次根据级差分、胜轮数、平轮数、升级数、对手分和上一轮排名确定名次。`,
  },
  // It begins as soon as four are there.
  [GameType.fourPersonIndividual]: {
    entryMode: EntryMode.alone,
    scoreRule: `${steps}排名根据升级数确定名次。`,
    maxEntryLimit: 4,
    totalRound: 1,
    perRoundCount: 6,
    randomAssignSeatSwitch: Switch.off,
  },
  [GameType.singlePlayerPoints]: {
    entryMode: EntryMode.alone,
    ruleExplain: '每轮随机',
    scoreRule: pointsRule,
  },
  [GameType.doubleTeams]: {
    ruleExplain: '首轮随机，瑞士移位',
    scoreRule: pointsRule,
    perRoundCount: 7,
    levelCardType: LevelCardType.levelUp,
    perRoundMode: PerRoundMode.perRoundOver,
    perRoundTime: noLimit,
  },
};

/** Matches of other formats can be played, but neither made nor changed here. */
export const isOffered = (gameType: number | null): boolean => gameType !== null && gameType in formats;

/** How a match usually begins. Of this, a format takes the settings that it has. */
const usual: Defaults = {
  entryMode: EntryMode.team,
  maxEntryLimit: 0,
  qualificationOption: QualificationOption.free,
  qualificationType: QualificationType.free,
  vipFreeLevel: 0,

  cardPlayingMode: CardPlayingMode.devices,
  totalRound: 4,
  playerMatchType: PlayerMatchType.clockwise,
  perRoundMode: PerRoundMode.perRoundCount,
  perOverOption: PerOverOption.A,
  overGraded: 1,
  perRoundCount: 4,
  levelCardType: LevelCardType.random,
  payTributeSwitch: Switch.off,
  outCardTime: 15,
  eliminateSwitch: Switch.off,
  eliminate: [1, 2, 3].map((round) => ({ round, percent: 50 })),
  perRoundReadyTime: [1, 2, 3].map((round) => ({ round, seconds: 120 })),
  reward: [],
  matchMode: MatchMode.startWhenFullPerson,
  randomAssignSeatSwitch: Switch.on,

  openIcon: false,
  realAuthSwitch: Switch.off,
  showRealnameSwitch: Switch.off,
  publicSwitch: Switch.on,
  hiddenNickSwitch: Switch.off,
  dragCardSwitch: Switch.off,
  spectatorShowHandSwitch: Switch.off,
};

/** Sign-up is open from now until the start, in half an hour. */
export function nextHalfHour() {
  // The clock is read once for all three times, so start and deadline are the same text, exactly
  // 1,800,000 ms after the opening. Nothing is rounded: at 09:10:00 the start is 09:40:00.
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

/**
 * Only online matches get these; an offline one gets the sign-in settings in their place.
 */
const aids: Defaults = { straightFlushTipsSwitch: Switch.on, playCardTipsSwitch: Switch.on, sortCardSwitch: Switch.on };

/** Who holds the match, and where. */
export type ConfigContent = { name: string; address: string };

/** The settings of a new match. */
export function defaultsOf(basics: BasicParam, { name, address }: ConfigContent): Defaults {
  const { gameType, matchLevel, matchType } = basics;
  const isOnline = matchType === MatchType.online;
  // Both conditions count: a personal match of another format still gets an organizer, the usual
  // ending of the title and, if offline, an address.
  const isPersonal = gameType === GameType.fourPersonIndividual && matchLevel === MatchLevel.personal;
  // Taken once and used twice, so that the sign-in times equal the sign-up times even if the clock
  // moves on in between.
  const times = nextHalfHour();
  // Later layers win, so the order matters: double teams play 7 deals a round although 4 are
  // usual, and the individual format takes 4 entries instead of 0, no limit. A format that isn't
  // in the table adds nothing to the usual settings.
  const settings: Defaults = {
    ...usual,
    ...times,
    ...(isOnline ? aids : signIn(times)),
    ...formats[gameType],
    title: fitText(textLimits.title, name, isPersonal ? '的赛事' : '赛事'),
    address: isOnline || isPersonal ? null : fitText(textLimits.address, address),
    organizer: isPersonal ? null : [fitText(textLimits.organizer, name)],
  };
  // Settings that don't belong to such a match are left out altogether, not set to null, so a
  // draft that lays these over its empty settings keeps its own null for them.
  return Object.fromEntries(
    Object.entries(settings).filter(([setting]) => hasSetting(basics, setting as keyof MatchSettings)),
  );
}

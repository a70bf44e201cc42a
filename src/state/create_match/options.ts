/*
 * Builds the pick lists of the form, as functions rather than finished arrays. offer binds a set
 * of values to a label maker; the Offer it returns is called with the value a match has now and
 * gives the options. Lists that don't hang on other settings stand in ConfigData, while the get
 * functions choose an Offer by format, round mode or pairing, and their caller still has to call
 * the result with the current value.
 */
import {
  CardPlayingMode,
  GameType,
  LevelCardType,
  noLimit,
  PerOverOption,
  PerRoundMode,
  PlayerMatchType,
  VipLevel,
} from '../../common/enums.ts';
import type { MatchDraft } from './draft.ts';

/** One of several that an organiser can pick. */
export type Option<T = number> = { label: string; value: T };
/** What can be picked, and what a saved match has, though it may not be offered any more: to change it is for people. */
export type Offer<T = number> = (current?: T | null) => Option<T>[];

/**
 * A current value outside the set goes last: totalRoundList(10) gives the eight usual options and
 * then 10 轮. Null or no argument adds nothing.
 */
const offer =
  <T>(values: readonly T[], label: (value: T) => string): Offer<T> =>
  (current = null) =>
    (current === null || values.includes(current) ? values : [...values, current]).map((value) => ({
      label: label(value),
      value,
    }));

const deals = (count: number) => (count === noLimit ? '不限副数' : `${count}副`);
/**
 * The label drops seconds beyond a whole minute: 1200 reads 20分钟, and 90 would read 1分钟. The
 * option's value stays exact.
 */
const minutes = (seconds: number) => (seconds === noLimit ? '不限时间' : `${Math.trunc(seconds / 60)}分钟`);

export const QualificationOption = {
  free: 1,
  vipOrCard: 2,

  // Options count from 1 and the array from 0; a number outside the two gives empty text.
  getName: (option: number) => ['免费', '会员或资格卡'][option - 1] ?? '',
} as const;

export const ConfigData = {
  qualificationOptionList: offer<number>(
    [QualificationOption.free, QualificationOption.vipOrCard],
    QualificationOption.getName,
  ),
  vipLevelList: offer([1, 2, 3], VipLevel.getVipNum),

  cardPlayingModeList: offer<number>([CardPlayingMode.devices, CardPlayingMode.pokerCard], CardPlayingMode.getName),
  totalRoundList: offer([1, 2, 3, 4, 5, 6, 7, 8], (count) => `${count} 轮`),
  outCardTimeList: offer([10, 15, 20], (seconds) => `${seconds} 秒`),
  playerMatchTypeList: offer<number>(
    [PlayerMatchType.clockwise, PlayerMatchType.random, PlayerMatchType.fixedTeammates],
    PlayerMatchType.getName,
  ),

  perOverOptionList: offer<string>(Object.values(PerOverOption), (level) => `过${level}`),
  overGradedList: offer([1, 2, 4, 6, 8], String),
  perRoundCountLimitList: offer([noLimit, 4, 5, 6, 7, 8, 9, 10, 12], deals),
  /** In seconds. */
  perRoundTimeLimitList: offer([noLimit, ...[20, 30, 40, 50, 60, 90, 120].map((count) => count * 60)], minutes),
  eliminatePercentList: offer([20, 30, 40, 50, 60, 80], (percent) => `${percent} %`),
};

const shortPerRoundCountList = offer([4, 6, 8, 10], deals);
const fourPersonPerRoundCountList = offer([3, 4, 5, 6, 7, 8, 9, 10, 12], deals);
const twoPersonNonDuplexOverAPerRoundCountList = offer([5, 6, 7, 8, 9, 10, 12], deals);
const perRoundCountList = offer([4, 5, 6, 7, 8, 9, 10, 12], deals);

/**
 * The round mode matters for doubleTeams alone; other formats get the same list whatever it is.
 */
export function getPerRoundCountList({ gameType, perRoundMode }: Pick<MatchDraft, 'gameType' | 'perRoundMode'>): Offer {
  if (gameType === GameType.doubleMatchPoints || gameType === GameType.fourPersonSwiss) return shortPerRoundCountList;
  if (gameType === GameType.fourPersonIndividual) return fourPersonPerRoundCountList;
  if (gameType === GameType.doubleTeams && perRoundMode === PerRoundMode.overA)
    return twoPersonNonDuplexOverAPerRoundCountList;
  return perRoundCountList;
}

/**
 * overA has to stay last, because slice(0, 2) is what takes it away from the other formats.
 */
const perRoundModes = [PerRoundMode.perRoundCount, PerRoundMode.perRoundOver, PerRoundMode.overA];

/** Over the ace play only teams. */
export const getPerRoundModeList = (gameType: MatchDraft['gameType']): Offer =>
  offer<number>(gameType === GameType.doubleTeams ? perRoundModes : perRoundModes.slice(0, 2), (mode) =>
    PerRoundMode.getName(mode, gameType),
  );

/**
 * levelUp has to stay last, as it is cut off by position where rising isn't possible.
 */
const levelCardTypes = [LevelCardType.random, LevelCardType.fixedAsTwo, LevelCardType.levelUp];

/** Only who stays together can rise together. */
export function getLevelCardTypeList({
  gameType,
  playerMatchType,
}: Pick<MatchDraft, 'gameType' | 'playerMatchType'>): Offer {
  const canRise =
    gameType === GameType.singlePlayerPoints ||
    gameType === GameType.doubleTeams ||
    playerMatchType === PlayerMatchType.fixedTeammates;
  // A draft that already has levelUp still sees it where canRise is false, since offer adds the
  // current value.
  return offer<number>(canRise ? levelCardTypes : levelCardTypes.slice(0, 2), LevelCardType.getName);
}

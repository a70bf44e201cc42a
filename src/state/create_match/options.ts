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

const options = <T>(values: readonly T[], label: (value: T) => string): Option<T>[] =>
  values.map((value) => ({ label: label(value), value }));

const deals = (count: number) => (count === noLimit ? '不限副数' : `${count}副`);
const minutes = (count: number) => (count === noLimit ? '不限时间' : `${count}分钟`);

export const QualificationOption = { free: 1, vipOrCard: 2 } as const;

export const ConfigData = {
  qualificationOptionList: [
    { label: '免费', value: QualificationOption.free },
    { label: '会员或资格卡', value: QualificationOption.vipOrCard },
  ] as Option[],
  vipLevelList: options([1, 2, 3], VipLevel.getVipNum),

  cardPlayingModeList: options<number>([CardPlayingMode.devices, CardPlayingMode.pokerCard], CardPlayingMode.getName),
  totalRoundList: options([1, 2, 3, 4, 5, 6, 7, 8], (count) => `${count} 轮`),
  outCardTimeList: options([10, 15, 20], (seconds) => `${seconds} 秒`),
  playerMatchTypeList: options<number>(
    [PlayerMatchType.clockwise, PlayerMatchType.random, PlayerMatchType.fixedTeammates],
    PlayerMatchType.getName,
  ),

  perOverOptionList: options<string>(Object.values(PerOverOption), (level) => `过${level}`),
  overGradedList: options([1, 2, 4, 6, 8], String),
  perRoundCountLimitList: options([noLimit, 4, 5, 6, 7, 8, 9, 10, 12], deals),
  /** In seconds. */
  perRoundTimeLimitList: options([noLimit, 20, 30, 40, 50, 60, 90, 120], minutes).map(({ label, value }) => ({
    label,
    value: value === noLimit ? noLimit : value * 60,
  })),
  eliminatePercentList: options([20, 30, 40, 50, 60, 80], (percent) => `${percent} %`),
};

const shortPerRoundCountList = options([4, 6, 8, 10], deals);
const fourPersonPerRoundCountList = options([3, 4, 5, 6, 7, 8, 9, 10, 12], deals);
const twoPersonNonDuplexOverAPerRoundCountList = options([5, 6, 7, 8, 9, 10, 12], deals);
const perRoundCountList = options([4, 5, 6, 7, 8, 9, 10, 12], deals);

type Rules = Pick<MatchDraft, 'gameType' | 'perRoundMode' | 'playerMatchType'>;

export function getPerRoundCountList({ gameType, perRoundMode }: Rules): Option[] {
  if (gameType === 1 || gameType === 3) return shortPerRoundCountList;
  if (gameType === GameType.fourPersonIndividual) return fourPersonPerRoundCountList;
  if (gameType === GameType.doubleTeams && perRoundMode === PerRoundMode.overA)
    return twoPersonNonDuplexOverAPerRoundCountList;
  return perRoundCountList;
}

const perRoundModes = [PerRoundMode.perRoundCount, PerRoundMode.perRoundOver, PerRoundMode.overA];

/** Over the ace play only teams. */
export const getPerRoundModeList = ({ gameType }: Rules): Option[] =>
  options<number>(gameType === GameType.doubleTeams ? perRoundModes : perRoundModes.slice(0, 2), (mode) =>
    PerRoundMode.getName(mode, gameType),
  );

const levelCardTypeList = options<number>(
  [LevelCardType.random, LevelCardType.fixedAsTwo, LevelCardType.levelUp],
  LevelCardType.getName,
);

/** Only who stays together can rise together. */
export function getLevelCardTypeList({ gameType, playerMatchType }: Rules): Option[] {
  const canRise =
    gameType === GameType.singlePlayerPoints ||
    gameType === GameType.doubleTeams ||
    playerMatchType === PlayerMatchType.fixedTeammates;
  return canRise ? levelCardTypeList : levelCardTypeList.slice(0, 2);
}

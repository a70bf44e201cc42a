import {
  GameType,
  isOff,
  isOn,
  LevelCardType,
  noLimit,
  PerRoundMode,
  PlayerMatchType,
  QualificationType,
  Switch,
} from '../../common/enums.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MatchDraft, MatchSettings } from './draft.ts';
import { QualificationOption } from './options.ts';

/** What changes along with a setting that the organiser picks. What merely opens a form changes nothing. */
export const follow: { [Name in keyof MatchSettings]?: (draft: MatchDraft) => Partial<MatchSettings> } = {
  totalRound: ({ totalRound, eliminate, perRoundReadyTime }) => ({
    eliminate: eliminate && eachRound(totalRound, eliminate, (round) => ({ round, percent: 50 })),
    perRoundReadyTime:
      perRoundReadyTime && eachRound(totalRound, perRoundReadyTime, (round) => ({ round, seconds: 120 })),
  }),

  perRoundMode: (draft) => ({
    ...limitsOfMode(draft),
    levelCardType: draft.perRoundMode === PerRoundMode.perRoundCount ? LevelCardType.random : LevelCardType.levelUp,
  }),

  // Only who stays together can rise together.
  playerMatchType(draft) {
    if (draft.playerMatchType === PlayerMatchType.fixedTeammates) return limitsOfMode(draft);
    const perRoundMode = PerRoundMode.perRoundCount;
    return {
      perRoundMode,
      payTributeSwitch: 1,
      ...limitsOfMode({ ...draft, perRoundMode }),
      ...(draft.levelCardType === LevelCardType.levelUp && { levelCardType: LevelCardType.random }),
    };
  },

  startTime: ({ startTime, signSwitch }) => {
    const now = KtTimeUtil.timeFormatByMilliSecond(KtTimeUtil.getNow());
    return {
      entryTime: now,
      entryDeadline: startTime,
      ...(isOn(signSwitch) && { signStartTime: now, signEndTime: startTime }),
    };
  },

  // Who signs in on the spot is also seated there.
  signSwitch: ({ signSwitch, entryTime, entryDeadline }) => ({
    signStartTime: entryTime,
    signEndTime: entryDeadline,
    randomAssignSeatSwitch: isOn(signSwitch) ? Switch.on : Switch.off,
  }),

  // Whoever sets a password wants a match that asks for it.
  joinPassword: () => ({ publicSwitch: Switch.off }),

  realAuthSwitch: ({ realAuthSwitch }) => (isOff(realAuthSwitch) ? { showRealnameSwitch: Switch.off } : {}),

  qualificationOption: ({ qualificationOption }) =>
    qualificationOption === QualificationOption.free
      ? {
          qualificationType: QualificationType.free,
          vipFreeLevel: 0,
          qualificationId: null,
          qualificationTitle: null,
          qualificationNum: null,
        }
      : { qualificationType: 0, vipFreeLevel: 0 },
};

function limitsOfMode({ perRoundMode, gameType }: MatchDraft): Partial<MatchSettings> {
  switch (perRoundMode) {
    case PerRoundMode.perRoundCount:
      return { perRoundCount: gameType === GameType.fourPersonIndividual ? 6 : 4, perRoundTime: null };
    case PerRoundMode.perRoundOver:
      return { perRoundCount: gameType === GameType.doubleTeams ? 7 : noLimit, perRoundTime: noLimit };
    case PerRoundMode.overA:
      return { perRoundCount: 7, perRoundTime: noLimit };
    default:
      return {};
  }
}

/** One entry after every round but the last; rounds that are no more take theirs along. */
export function eachRound<T extends { round: number | null }>(
  totalRound: number | null,
  entries: T[],
  make: (round: number) => T,
): T[] {
  const rounds = Array.from({ length: Math.max(0, (totalRound ?? 1) - 1) }, (_, index) => index + 1);
  return rounds.map((round) => entries.find((entry) => entry.round === round) ?? make(round));
}

export const moments = ['startTime', 'entryTime', 'entryDeadline', 'signStartTime', 'signEndTime'] as const;
export type Moment = (typeof moments)[number];
type Order = readonly [relation: '<' | '<=' | '>' | '>=', other: Moment, message: string];

/** How the moments of a match must stand to each other. The start may be chosen freely, as the others follow it. */
const orders: Record<Moment, Order[]> = {
  startTime: [],
  entryTime: [
    ['<', 'entryDeadline', '报名时间需小于报名截止时间'],
    ['<=', 'signStartTime', '报名时间需小于等于签到开始时间'],
    ['<', 'signEndTime', '报名时间需小于签到截止时间'],
    ['<', 'startTime', '报名时间需小于开赛时间'],
  ],
  entryDeadline: [
    ['>', 'entryTime', '报名截止时间需大于报名时间'],
    ['<=', 'signEndTime', '报名截止时间需小于签到截止时间'],
    ['<=', 'startTime', '报名截止时间需小于开赛时间'],
  ],
  signStartTime: [
    ['>=', 'entryTime', '签到开始时间需大于等于报名时间'],
    ['<=', 'signEndTime', '签到开始时间需小于等于签到截止时间'],
    ['<=', 'startTime', '签到开始时间需小于开赛时间'],
  ],
  signEndTime: [
    ['>=', 'entryTime', '签到截止时间需大于报名时间'],
    ['>=', 'entryDeadline', '签到截止时间需大于等于报名截止时间'],
    ['>', 'signStartTime', '签到截止时间需大于签到开始时间'],
    ['<=', 'startTime', '签到截止时间需小于等于开赛时间'],
  ],
};

/** Why a moment can't be chosen, or an empty text. Its text sorts as the time does. */
export function whyNotThen(draft: MatchDraft, moment: Moment, time: string): string {
  const isInOrder = ([relation, other]: Order): boolean => {
    const otherTime = draft[other];
    const isLeftOut = other.startsWith('sign') && !isOn(draft.signSwitch);
    if (!otherTime || isLeftOut) return true;
    if (time === otherTime) return relation.endsWith('=');
    return time < otherTime === relation.startsWith('<');
  };
  return orders[moment].find((order) => !isInOrder(order))?.[2] ?? '';
}

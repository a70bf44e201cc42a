/*
 * Builds the Chinese label and value pairs that describe a match. formatFacts picks the rows that
 * apply and leaves the longer values to helpers for fee, rounds and address. The fee text is also
 * data: entry_fee.ts compares it with freeEntry and reads the card count out of it, so its layout
 * cannot change here alone.
 */
import {
  GameType,
  LevelCardType,
  MatchLevel,
  MatchMode,
  MatchType,
  noLimit,
  PerRoundMode,
  PlayerMatchType,
  QualificationType,
} from '../../common/enums.ts';
import { startText } from '../../models/match_start.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

/** What one should know of a match before signing up, each with its label. */
export function formatFacts(match: MatchDetailsProvider): [label: string, value: string][] {
  const isIndividual = match.gameType === GameType.fourPersonIndividual;
  const entryLimit = match.maxEntryLimit ? `${match.maxEntryLimit}队` : '无上限';
  const facts: ([string, string] | false)[] = [
    !isIndividual && ['报名费', entryFee(match)],
    ['参赛队数', `${match.entryCount ?? 0}队/${entryLimit}`],
    match.matchMode === MatchMode.startByTime && [
      '开赛时间',
      startText(match.matchMode, match.startTime, 'yyyy年MM月dd日 HH:mm'),
    ],
    ['比赛类型', GameType.getName(match.gameType)],
    ['比赛轮次', rounds(match)],
    ['匹配规则', isIndividual ? PlayerMatchType.getName(match.playerMatchType) : (match.ruleExplain ?? '--')],
    isIndividual && ['级牌类型', LevelCardType.getName(match.levelCardType)],
    match.matchType === MatchType.offline &&
      match.matchLevel !== MatchLevel.personal && ['比赛地点', addressText(match.address)],
  ];
  // Rows that do not apply are false up to here; the others keep their order.
  return facts.filter((fact) => fact !== false);
}

/** Its lines end after a district or a street, and not within a name. */
export const addressText = (address: string | null) =>
  address ? address.replace(/[省市区县镇乡路街巷](?!$)/g, '$&\u200b') : '--';

export const freeEntry = '免费';

export function entryFee({
  qualificationType,
  qualificationName,
  qualificationNum,
  vipFreeLevel,
}: MatchDetailsProvider): string {
  const vip = vipFreeLevel ? `VIP${vipFreeLevel}` : '';
  // Free entry wins over a VIP level: level 2 on a free match still gives 免费.
  if (qualificationType === QualificationType.free) return freeEntry;
  if (qualificationType !== QualificationType.card) return vip || '--';
  // covers in entry_fee.ts finds the count right before " / VIP" or at the very end, as in 资格卡*2 /
  // VIP3.
  return `${qualificationName ?? '--'}*${qualificationNum ?? 1}${vip && ` / ${vip}`}`;
}

/** "5轮，每轮过A/不限副数/30分钟" */
function rounds({
  gameType,
  totalRound,
  perRoundMode,
  perOverOption,
  perRoundCount,
  perRoundTime,
}: MatchDetailsProvider) {
  const total = gameType === GameType.fourPersonIndividual ? '' : `${totalRound ?? 0}轮`;
  const count = perRoundCount === noLimit ? '不限副数' : `${perRoundCount ?? 0}副`;
  // Seconds round up to minutes, so 61 gives 2. A zero or missing time becomes false below, which
  // list drops.
  const minutes = Math.ceil((perRoundTime ?? 0) / 60);
  const time = perRoundTime === noLimit ? '不限时间' : minutes > 0 && `${minutes}分钟`;
  const list = (...parts: (string | false)[]) => `${total && `${total}，每轮`}${parts.filter(Boolean).join('/')}`;
  if (perRoundMode === PerRoundMode.perRoundOver) return list(`过${perOverOption ?? ''}`, count, time);
  if (perRoundMode === PerRoundMode.overA && gameType === GameType.doubleTeams) return list(count, time);
  // Other modes, and overA outside doubleTeams, show no time even when one is set.
  return total + count;
}

/*
 * Puts the rules of a match into words, once for the time before the first deal and once for the
 * board during play. Both functions take their limits from the match details and branch on the
 * game type and the mode of the rounds; numbers of rounds go through the converter that the caller
 * hands in. A limit equal to noLimit is either left out or spelled out, depending on the sentence.
 */
import { GameType, noLimit, PerRoundMode } from '../../common/enums.ts';
import type { PBJoinTableFail, PBMatchLiveServer2Client } from '../../net/generated/messages.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';

type Rules = Pick<
  MatchDetailsProvider,
  'gameType' | 'perRoundMode' | 'perRoundCount' | 'perRoundTime' | 'perOverOption'
>;
type Board = Pick<
  PBMatchLiveServer2Client,
  'currentRound' | 'currentGame' | 'totalRound' | 'playerCount' | 'teamCount'
>;

/** How long a match is, before it begins: so many deals, or what ends each of its rounds. */
export function firstDealRules(
  { totalRoundNum, gamesPerRound }: Pick<PBJoinTableFail, 'totalRoundNum' | 'gamesPerRound'>,
  { gameType, perRoundMode, perRoundCount, perRoundTime, perOverOption }: Rules,
  chinese: (value: number) => string,
): string {
  const rounds = chinese(totalRoundNum);
  const deals = gamesPerRound === noLimit ? '不限副数' : `${gamesPerRound} 副`;
  // This type is told without rounds: 4 deals give 共 4 副, and without a limit the prefix 共 is
  // dropped, too.
  if (gameType === GameType.fourPersonIndividual) return gamesPerRound === noLimit ? deals : `共 ${deals}`;
  if (perRoundMode !== PerRoundMode.perRoundOver) return `共 ${rounds} 轮 ${deals}`;
  // Each limit brings its own slash, so a missing one leaves no gap: 2400 seconds and 8 deals give
  // 40分钟/8副牌/ before 过A.
  const time = perRoundTime === noLimit ? '' : `${minutesOf(perRoundTime)}分钟/`;
  const count = perRoundCount === noLimit ? '' : `${perRoundCount}副牌/`;
  return `共${rounds}轮 ${time}${count}过${perOverOption} 则本轮结束`;
}

/** How a match is told on its board: where it stands, how long it goes on and who takes part. */
export function boardTexts(board: Board, rules: Rules, chinese: (value: number) => string) {
  const { gameType, perRoundMode: mode, perRoundCount: deals, perRoundTime: seconds } = rules;
  const { currentRound, currentGame, totalRound, playerCount, teamCount } = board;
  const isOneRound = gameType === GameType.fourPersonIndividual;
  // A time limit alone isn't enough: where rounds are ended by a number of deals, no clock is
  // shown.
  const hasClock = seconds !== noLimit && mode !== PerRoundMode.perRoundCount;
  const round = `第${chinese(currentRound)}轮`;
  const rounds = `共${chinese(totalRound)}轮`;
  const players = `${playerCount} 人`;
  return {
    /** The time of the round is shown in place of the deal. */
    hasClock,
    deal: `第 ${currentGame} 副`,
    rule: ruleOf(rules),
    ...(isOneRound
      ? {
          now: hasClock ? `第${currentGame}副` : '比赛进行中',
          total: deals === noLimit ? '不限副数' : `共 ${deals} 副`,
        }
      : {
          now: mode === PerRoundMode.perRoundOver && hasClock ? `${round} 第${currentGame}副` : round,
          total:
            mode === PerRoundMode.perRoundCount
              ? `${rounds}，${deals === noLimit ? '不限副数' : `${deals}副牌/轮`}`
              : rounds,
        }),
    entrants: GameType.isMulti(gameType) ? `${players} / ${teamCount} 队` : players,
  };
}

/** What ends a round, where it isn't just a number of deals. */
function ruleOf({ gameType, perRoundMode, perRoundCount: deals, perRoundTime: seconds, perOverOption }: Rules): string {
  const minutes = seconds === noLimit ? '' : `${minutesOf(seconds)}分钟`;
  const count = deals === noLimit ? '' : `${deals}副`;
  // Here the deals come first: 8 deals and 2400 seconds give (8副 / 40分钟则本轮结束), and without a time
  // (8副 则本轮结束).
  if (perRoundMode === PerRoundMode.overA) return `(${minutes ? `${count} / ${minutes}` : `${count} `}则本轮结束)`;
  if (perRoundMode !== PerRoundMode.perRoundOver) return '';
  const isOneRound = gameType === GameType.fourPersonIndividual;
  // Missing limits are spelled out here. A match of one round leaves its deals out, as boardTexts
  // already tells them in `total`.
  const limits = [minutes || '不限时', ...(isOneRound ? [] : [count || '不限副数'])];
  return `(${limits.join(' / ')} / 过${perOverOption}则本轮结束)`;
}

/**
 * Rounds to the nearest minute, so 90 seconds count as 2; null counts as 0.
 */
const minutesOf = (seconds: number | null) => Math.round((seconds ?? 0) / 60);

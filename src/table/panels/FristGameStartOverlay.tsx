/*
 * Fills the waiting frame before a round with the rules, a title, a count-down and, once the model
 * knows it, the user's seat. What is shown follows from the known state of the match: a bye
 * replaces the seat, and the picture of the room appears only for a seated user in a match of
 * four-person teams.
 */
import { DirectionType, GameType } from '../../common/enums.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { MatchCountDown, timeTiles } from './MatchCountDown.tsx';
import { firstDealRules } from './rule_texts.ts';
import styles from './WaitingFrame.module.css';
import { WaitingFrame } from './WaitingFrame.tsx';

/** The user has no table before the next round: when it begins, and the own seat as soon as it is known. */
export function FristGameStartOverlay({ game }: { game: GdGame }) {
  const { gameModel } = game;
  const { known, match, convertToChineseNumbers, mTotalRound: totalRoundNum, mPerRound: gamesPerRound } = gameModel;
  // Here round is the one before the awaited one, so 0 gives the title of round 1. A seat of 0
  // means that none is known yet.
  const { round, seat, hasBye } = known;
  // This type is presented without rounds: title and clock speak of the first deal and of the
  // match.
  const isOneRound = gameModel.mMatchType === GameType.fourPersonIndividual;
  // With seat 0 this value means nothing, but the picture is not drawn then.
  const room = DirectionType.isOpenRoom(seat) ? 'open_room' : 'close_room';
  return (
    <WaitingFrame
      game={game}
      rules={firstDealRules({ totalRoundNum, gamesPerRound }, match, convertToChineseNumbers)}
      title={isOneRound ? '等待第 1 副开始' : `等待 第${convertToChineseNumbers(round + 1)}轮 第 1 副开始`}
    >
      <div className={styles.time}>
        <KtText fontSize={14} color="var(--text-dim)">
          {isOneRound ? '比赛倒计时' : '本轮倒计时'}
        </KtText>
        <MatchCountDown game={game} seconds={gameModel.secondsLeft} onChange={timeTiles(19, 17)} />
      </div>
      {seat !== 0 && (
        <KtText fontSize={14} className={styles.seat}>
          {hasBye ? '本轮轮空,请等待' : `当前座位号: ${gameModel.getDirectionTableStr(seat)}`}
        </KtText>
      )}
      {seat !== 0 && !hasBye && gameModel.isFourTeamMatch() && (
        <img src={`assets/images/gameGd/common/${room}.png`} alt="" className={styles.room} />
      )}
    </WaitingFrame>
  );
}

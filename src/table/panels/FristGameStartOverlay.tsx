import { useState } from 'react';
import { DirectionType, GameType } from '../../common/enums.ts';
import { UpdateRemainingTablesEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { PBJoinTableFail } from '../../net/generated/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { MatchCountDown, timeTiles } from './MatchCountDown.tsx';
import { firstDealRules } from './rule_texts.ts';
import { useBye } from './useBye.ts';
import styles from './WaitingFrame.module.css';
import { WaitingFrame } from './WaitingFrame.tsx';

type Options = {
  game: GdGame;
  data: Pick<PBJoinTableFail, 'startTime' | 'currentTime' | 'sidReal' | 'totalRoundNum' | 'gamesPerRound'>;
  round?: number;
};

/** The user has no table before this round: when it begins, and the own seat as soon as it is known. */
export function FristGameStartOverlay({ game, data, round = 1 }: Options) {
  const { gameModel } = game;
  const { startTime, currentTime, sidReal } = data;
  const [left, setLeft] = useState(startTime - currentTime);
  useKtEvent(UpdateRemainingTablesEvent, ({ startLeftTime }) => setLeft(startLeftTime));
  const isOneRound = gameModel.mMatchType === GameType.fourPersonIndividual;
  const hasBye = useBye(gameModel, sidReal);
  const room = DirectionType.isOpenRoom(sidReal) ? 'open_room' : 'close_room';
  return (
    <WaitingFrame
      game={game}
      rules={firstDealRules(data, gameModel.match, gameModel.convertToChineseNumbers)}
      title={isOneRound ? '等待第 1 副开始' : `等待 第${gameModel.convertToChineseNumbers(round)}轮 第 1 副开始`}
    >
      <div className={styles.time}>
        <KtText fontSize={14} color="var(--text-dim)">
          {isOneRound ? '比赛倒计时' : '本轮倒计时'}
        </KtText>
        <MatchCountDown game={game} seconds={left} onChange={timeTiles(19, 17)} />
      </div>
      {sidReal !== 0 && (
        <KtText fontSize={14} className={styles.seat}>
          {hasBye ? '本轮轮空,请等待' : `当前座位号: ${gameModel.getDirectionTableStr(sidReal)}`}
        </KtText>
      )}
      {sidReal !== 0 && !hasBye && gameModel.isFourTeamMatch() && (
        <img src={`assets/images/gameGd/common/${room}.png`} alt="" className={styles.room} />
      )}
    </WaitingFrame>
  );
}

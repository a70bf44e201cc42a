import { useState } from 'react';
import { DirectionType, GameType } from '../../common/enums.ts';
import { UpdateRemainingTablesEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import type { PBJoinTableFail } from '../../net/generated/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { MatchCountDown, timeTiles } from './MatchCountDown.tsx';
import { firstDealRules } from './rule_texts.ts';
import styles from './WaitingFrame.module.css';
import { WaitingFrame } from './WaitingFrame.tsx';

/** The match has no tables yet: when it begins, and the own seat as soon as it is known. */
export function FristGameStartOverlay({ game, data }: { game: GdGame; data: PBJoinTableFail }) {
  const { gameModel } = game;
  const { startTime, currentTime, sidReal } = data;
  const [left, setLeft] = useState(startTime - currentTime);
  useKtEvent(UpdateRemainingTablesEvent, ({ startLeftTime }) => setLeft(startLeftTime));
  const isOneRound = gameModel.mMatchType === GameType.fourPersonIndividual;
  const room = DirectionType.isOpenRoom(sidReal) ? 'open_room' : 'close_room';
  return (
    <WaitingFrame
      game={game}
      rules={firstDealRules(data, gameModel.match, gameModel.convertToChineseNumbers)}
      title={isOneRound ? '等待第 1 副开始' : '等待 第一轮 第 1 副开始'}
    >
      <div className={styles.time}>
        <KtText fontSize={14} color="var(--text-dim)">
          {isOneRound ? '比赛倒计时' : '本轮倒计时'}
        </KtText>
        <MatchCountDown game={game} seconds={left} onChange={timeTiles(19, 17)} />
      </div>
      {sidReal !== 0 && (
        <KtText fontSize={14} className={styles.seat}>
          当前座位号: {gameModel.getDirectionTableStr(sidReal)}
        </KtText>
      )}
      {sidReal !== 0 && gameModel.isFourTeamMatch() && (
        <img src={`assets/images/gameGd/common/${room}.png`} alt="" className={styles.room} />
      )}
    </WaitingFrame>
  );
}

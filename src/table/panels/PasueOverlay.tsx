import { useEffect } from 'react';
import { GameType, TableState } from '../../common/enums.ts';
import { KtCountDown } from '../../ui/display/KtCountDown.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GameModel } from '../model/game_model.ts';
import { timeTiles } from './MatchCountDown.tsx';
import styles from './PasueOverlay.module.css';

/** While people hold real cards, and until their result counts. */
const realDeal: readonly number[] = [TableState.handGrabbed, TableState.confirming, TableState.disputed];

type Options = { model: GameModel; leftTime: number };

/** The match is paused, for nobody knows how long (`leftTime` 0) or until it goes on. The table beside it stays in reach. */
export function PasueOverlay({ model, leftTime }: Options) {
  const isEnding = leftTime > 0;
  // However the panel goes: what doesn't run down any more can be ended by hand.
  useEffect(() => {
    model.pauseLeftTimeIsEnd = !isEnding;
    return () => {
      model.pauseLeftTimeIsEnd = true;
    };
  }, [model, isEnding]);
  const isRealDeal = realDeal.includes(model.mGameState) && !model.mFinalGame;
  return (
    <div className={`${styles.box} ${isRealDeal ? styles.overWords : ''}`} role="status">
      {isEnding ? (
        <>
          <div className={styles.time}>
            <KtText fontSize={14}>将在</KtText>
            <span role="timer" aria-live="off">
              <KtCountDown seconds={leftTime} onChange={timeTiles(20, 18)} />
            </span>
            <KtText fontSize={14}>后</KtText>
          </div>
          <KtText fontSize={14}>继续比赛</KtText>
        </>
      ) : (
        <>
          <KtText fontSize={26} color="var(--gold)">
            比赛暂停中
          </KtText>
          {model.mMatchType !== GameType.fourPersonIndividual && <KtText fontSize={14}>等待裁判长处理</KtText>}
        </>
      )}
    </div>
  );
}

/*
 * Lets the user assign a finishing place to each player of a deal and sends the resulting order.
 * The order lives in one array of uids, indexed by place: the radio buttons read it, choosePlace
 * makes the next array from it, and the submit button sends it as it stands.
 */
import { useState } from 'react';
import { choosePlace, placeNames } from '../../cards/places.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { ResultState } from '../model/table_messages.ts';
import { DealResult, seatsInRows } from './DealResult.tsx';
import { GoldButton } from './NoticeFrame.tsx';
import { OverlayManager } from './OverlayManager.tsx';
import styles from './SubmitScoreOverlay.module.css';

/** East or West enters how a deal with real cards has ended. */
export function SubmitScoreOverlay({ game }: { game: GdGame }) {
  const { gameModel, globalData } = game;
  // convertToChineseNumbers is called below without the model in front of it, so it has to work
  // without a `this` from the call.
  const { mSeatMap, mNowRound, mNowPer, convertToChineseNumbers } = gameModel;
  // The first order is simply that of the seats in seatsInRows, with 0 where nobody sits: [11, 12,
  // 0, 14] if the third seat is empty. The initialiser runs on the first render only, so later
  // changes of the seats don't overwrite what has been chosen.
  const [finishUid, setFinishUid] = useState(() => seatsInRows.map((sid) => mSeatMap.get(sid)?.player.uid ?? 0));

  return (
    <DealResult
      model={gameModel}
      title="东西方提交成绩"
      deal={`第${convertToChineseNumbers(mNowRound)}轮第${mNowPer}幅`}
      width={533}
      placeOf={(uid) =>
        placeNames.map((name, place) => (
          <KtGestureDetector
            key={name}
            role="radio"
            aria-checked={finishUid[place] === uid}
            className={styles.place}
            onTap={() => setFinishUid((uids) => choosePlace(uids, uid, place))}
          >
            <KtText fontSize={12}>{name}</KtText>
          </KtGestureDetector>
        ))
      }
    >
      <GoldButton
        text="提交成绩"
        width={126}
        height={33}
        onTap={() => game.sendSetResult(globalData.uid!, 0, ResultState.submitted, finishUid)}
      />
      <KtGestureDetector
        className={styles.close}
        label="关闭"
        onTap={() => OverlayManager.removeOverlay('submitScoreOverlay')}
      >
        <img src="assets/images/gameGd/board/close.png" alt="" width={30} />
      </KtGestureDetector>
    </DealResult>
  );
}

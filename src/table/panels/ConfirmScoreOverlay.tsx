/*
 * Shows an entered finishing order for checking, on the common DealResult panel. While nobody
 * objects, two buttons send the user's verdict together with the order that was on show; after an
 * objection a waiting text takes their place.
 */
import { KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { ResultState } from '../model/table_messages.ts';
import { DealResult } from './DealResult.tsx';
import { GoldButton } from './NoticeFrame.tsx';
import { PlaceBadge } from './PlaceBadge.tsx';

/**
 * The place is the last index of a uid in finishUid: in [0, 7, 9] player 9 gets 2. A uid that is
 * not in the list gets 0, as -1 is raised to 0.
 */
type Options = { game: GdGame; finishUid: number[]; isDisputed: boolean };

/** South or North checks what East or West has entered. Once somebody has disputed it, a referee decides. */
export function ConfirmScoreOverlay({ game, finishUid, isDisputed }: Options) {
  const { gameModel, globalData } = game;
  // Called while drawing, this only builds the tap handler; nothing is sent before the tap. The
  // uid must be set by then.
  const answer = (state: number) => () => game.sendSetResult(0, globalData.uid!, state, finishUid);
  const button = { width: 126, height: 33 };
  return (
    <DealResult
      model={gameModel}
      title="南北方确认成绩"
      deal={`第${gameModel.mNowRound}轮第${gameModel.mNowPer}幅`}
      width={400}
      placeOf={(uid) => <PlaceBadge place={Math.max(0, finishUid.lastIndexOf(uid))} />}
    >
      {isDisputed ? (
        <KtText color="#f65543" fontSize={15.33}>
          成绩有异议，等待裁判处理中...
        </KtText>
      ) : (
        <>
          <GoldButton {...button} text="有异议" onTap={answer(ResultState.disputed)} />
          <GoldButton {...button} text="确认无误" onTap={answer(ResultState.confirmed)} />
        </>
      )}
    </DealResult>
  );
}

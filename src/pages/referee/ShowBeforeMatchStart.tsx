/*
 * Shows how long it is until the first round or the next one starts, and lets the referee start it
 * at once or put it off. A choice is only marked at first; the button then opens a question, and
 * the request goes out when that is confirmed. The clock, the question and the request all read
 * the time left from the match's scoreboard, so the code reloads that before it compares or
 * decides. When the clock runs out, the board is loaded again and again until the tables play.
 */
import { type ReactNode, useRef, useState } from 'react';
import { once } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { MatchStatus } from '../../common/enums.ts';
import { roundNumber } from '../../common/format.ts';
import { logger } from '../../common/logger.ts';
import { day, ScoreBoardConfig } from '../../common/time.ts';
import { type StackView, useFirstFrame, useView } from '../../navigation/hooks.ts';
import type { Entry } from '../../navigation/stack.ts';
import { LostAnswerError } from '../../net/api_error.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder } from '../../state/useHolder.ts';
import { AskDialog } from '../../ui/dialogs/AskDialog.tsx';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { KtFootButton } from '../../ui/display/KtButton.tsx';
import { KtCountDown } from '../../ui/display/KtCountDown.tsx';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtRefreshIndicator } from '../../ui/display/KtRefreshIndicator.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { errorMessage, underOverlay } from '../../ui/feedback/request.ts';
import { EntryCount } from '../shared/matches/EntryCount.tsx';
import styles from './ShowBeforeMatchStart.module.css';

type Options = {
  match: MatchDetailsProvider;
  /** Between two rounds, and not before the first. */
  isRest: boolean;
};

/** When the tables will play, which the referee can change. */
export function ShowBeforeMatchStart({ match, isRest }: Options) {
  const view = useView();
  const { matchId } = useHolder(match);
  const scores = useHolder(match.scoreboard);
  // A function and not a value, since `confirm` reads it again after each reload of the board. A
  // missing time counts as 0.
  const timeLeft = () => (isRest ? scores.roundLefttime : scores.startLefttime) ?? 0;
  const [chosen, setChosen] = useState<number>();

  // Logs a failure and never rejects. `useArrival` relies on this: a rejection would leave its
  // `isLoading` set, and no later tick would load again.
  const loadBoard = () => KtWsApi.getMatchScoreboard(matchId).catch((e) => logger.error('_getMatchScoreboard e: ', e));
  const load = () =>
    Promise.all([
      loadBoard(),
      KtWsApi.getMatchDetail(matchId).catch(() => view.mounted && KtToast.showToast(errorMessage(undefined))),
    ]);
  useFirstFrame(() => void load());

  const confirm = () => {
    // Compared with undefined, because 0 is a choice too: to start at once.
    if (chosen === undefined) return KtToast.showToast('请选择开赛时间');
    // The number of rounds begun so far: 2 while the third is awaited, and 0 before the first.
    const round = isRest ? (scores.currentRound ?? 0) : 0;
    // Until the dialog closes: the page below it may have heard of the delay before the next try.
    const due = Date.now() + match.secondsLeft(timeLeft()) * 1000;
    /** By how many seconds the start was put off since. One that is late has none left for as long as it waits. */
    const delay = () => match.secondsLeft(timeLeft()) - Math.max(0, due - Date.now()) / 1000;
    // During a rest, a changed round number tells that the next one plays, so `round` must be
    // noted before the question opens.
    const hasBegun = () =>
      isRest
        ? scores.currentRound !== round || scores.matchStatus === MatchStatus.over
        : !MatchStatus.isWaiting(scores.matchStatus);
    // Whether a request whose answer got lost took effect all the same. A delay counts as done
    // from half its length, `chosen * 30` seconds: for 5 minutes that is 150, so a start that
    // moved from 300 to 580 seconds away, by about 280, has been put off.
    const isMoved = async () => {
      await KtWsApi.getMatchScoreboard(matchId);
      // Once the tables play, the time left is that of their round.
      const isLater = () => !hasBegun() && delay() > chosen * 30;
      // Yields true or undefined, but not false; `ask` gives true for success as well.
      return (chosen === atOnce ? hasBegun() : isLater()) || undefined;
    };
    const ask = () => HttpApi.setMatchStartTimeByReferee(matchId, round, chosen).then(() => true);
    /** Another referee may have put it off already. */
    const news = async () => {
      await KtWsApi.getMatchScoreboard(matchId);
      // Up to 30 seconds either way pass as inaccuracy. A start that went from 300 to 590 seconds
      // away has moved by about 290, so the referee must look again. To start at once, the old
      // time doesn't matter.
      const isOther = !hasBegun() && Math.abs(delay()) > 30;
      return isOther && chosen !== atOnce ? '开赛时间已变化，请重新确认' : undefined;
    };
    const move = async ({ entry }: StackView) => {
      try {
        // The choice is part of the key, so that another delay for the same round doesn't pass for
        // the same request.
        await once(`start of round ${round + 1} of ${matchId}, ${chosen}`, ask, isMoved);
      } catch (failure) {
        // Where the tables play by now, nothing is left to ask.
        if (!(failure instanceof LostAnswerError)) await loadBoard();
        // Otherwise the question stays open, and the referee can try again.
        if (hasBegun()) entry.close();
        throw failure;
      }
      // Not awaited: the success is told without waiting for the new board.
      void loadBoard();
      KtToast.showToast('设置成功');
    };
    openQuestion(news, (answer) => StartDelayTimeDialog.show(chosen, (dialog) => answer(() => move(dialog))));
  };
  return (
    <div className={styles.page}>
      <KtRefreshIndicator onRefresh={load}>
        <section className={styles.card}>
          <KtText color="var(--gold)" fontSize="title" fontWeight={500}>
            {isRest ? '开赛准备' : '开赛倒计时'}
          </KtText>
          <StartTime match={match} seconds={timeLeft()} onFinish={useArrival(loadBoard)} />
          {isRest ? (
            <KtText color="var(--text-dim)" fontSize="small">
              等待 第{roundNumber((scores.currentRound ?? 0) + 1)}轮 开始
            </KtText>
          ) : (
            <EntryCount match={match} />
          )}
        </section>
        <KtTitle title="选择开赛时间" />
        <div className={styles.choices}>
          {delayOptions.map((minutes) => (
            <KtGestureDetector
              key={minutes}
              className={`${styles.choice} ${minutes === chosen ? styles.chosen : ''}`}
              aria-pressed={minutes === chosen}
              onTap={() => setChosen(minutes)}
            >
              <KtText color={minutes === chosen ? 'var(--gold)' : 'var(--text-dim)'} fontSize="text">
                {minutes === atOnce ? (
                  '立即开赛'
                ) : (
                  <>
                    延迟 <b>{minutes}</b> 分钟
                  </>
                )}
              </KtText>
            </KtGestureDetector>
          ))}
        </div>
      </KtRefreshIndicator>
      <KtFootButton text="确认" onTap={confirm} />
    </div>
  );
}

/**
 * Must stay 0, since the dialog takes a delay of 0 for a start at once.
 */
const atOnce = 0;
/** In minutes. */
const delayOptions = [atOnce, 5, 10, 30];

type TimeOptions = { match: MatchDetailsProvider; seconds: number; onFinish: () => void };

function StartTime({ match, seconds, onFinish }: TimeOptions) {
  // Beyond the limit only whole days are shown, cut and not rounded: two and a half days read 2.
  // No clock runs in that case, so `onFinish` isn't called.
  if (seconds <= ScoreBoardConfig.countdownByDays)
    return <KtCountDown seconds={match.secondsLeft(seconds)} format="HHmmss" onChange={boxes} onFinish={onFinish} />;
  return (
    <div className={styles.clock}>
      <Figures>{Math.trunc(seconds / day)}</Figures>
      <Figures>天</Figures>
    </div>
  );
}

/**
 * Cuts from the end, so that the hours may have more than two digits: "1003005" becomes 100, 30
 * and 05.
 */
const boxes = (text: string) => (
  <div className={styles.clock}>
    <Box>{text.slice(0, -4)}</Box>
    <Figures>:</Figures>
    <Box>{text.slice(-4, -2)}</Box>
    <Figures>:</Figures>
    <Box>{text.slice(-2)}</Box>
  </div>
);

const Box = ({ children }: { children: string }) => (
  <span className={styles.box}>
    <Figures>{children}</Figures>
  </span>
);

const Figures = ({ children }: { children: ReactNode }) => (
  <KtFigures fontSize={30} fontWeight={600}>
    {children}
  </KtFigures>
);

/**
 * What to do when the time is up. The clock says so every second until the tables play; only the first time the referee has
 * to wait, who may want to start them by hand.
 */
function useArrival(loadBoard: () => Promise<unknown>): () => void {
  const view = useView();
  // A ref, because each render makes a new callback, and all of them must see the same state.
  // Changing it draws nothing anew.
  const state = useRef({ hasWaited: false, isLoading: false });
  return async () => {
    const { hasWaited, isLoading } = state.current;
    // Ticks that come while a load is under way are dropped, so loads don't pile up.
    if (isLoading) return;
    state.current = { hasWaited: true, isLoading: true };
    const load = async () => {
      // The page may be left during this pause, which is why `mounted` is checked after it and not
      // before.
      await new Promise((resolve) => setTimeout(resolve, 800));
      if (view.mounted) await loadBoard();
    };
    // Uses the value read before the state was set; the new one is already true and would never
    // show the overlay.
    await (hasWaited ? load() : underOverlay(view, load));
    state.current.isLoading = false;
  };
}

const StartDelayTimeDialog = {
  /** Asks whether to start so many minutes later, or with 0 at once. It stays until that is done. */
  show(delay: number, onConfirm: (dialog: StackView) => Promise<void>): Entry {
    const question = delay ? (
      <>
        确定要延迟 <b className={styles.minutes}>{delay}</b> 分钟开赛吗？
      </>
    ) : (
      '确定要立即开赛吗？'
    );
    return AskDialog.show({ title: delay ? '延迟开赛' : '立即开赛', question, confirmText: '确定', onConfirm });
  },
};

import { type ComponentProps, type ReactNode, useEffect, useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { vibration } from '../../common/device.ts';
import { CardPlayingMode, DirectionType } from '../../common/enums.ts';
import {
  CallRefereeEvent,
  ManageSelfMatchPlayerEvent,
  ModifyGradesEvent,
  PauseMatchEvent,
  ResumeMatchEvent,
} from '../../common/events.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { type Entry, stack } from '../../navigation/stack.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { AbnormalEventProvider } from '../../state/referee.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import {
  AddPersonIcon,
  BroadcastIcon,
  ErrorIcon,
  MatchIcon,
  PeopleIcon,
  RankingIcon,
  ScreenIcon,
} from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtCell } from '../../ui/display/KtCell.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { userRequest } from '../../ui/feedback/request.ts';
import { useLoaded, useWatched } from '../../ui/useLoaded.ts';
import { useOpenedMatch } from '../shared/useOpenedMatch.ts';
import styles from './JudgeManagementPage.module.css';

/**
 * All that a referee does, each on a page of its own. This one stays beneath them and works for them all: it counts the
 * tables that need somebody, and asks before a match is paused, goes on, or a call ends.
 */
export default function JudgeManagementPage() {
  const view = useView();
  const { matchId: openedMatch, isCreator, cardPlayingMode } = useOpenedMatch();
  const matchId = openedMatch ?? 0;

  // Whoever plays in the match doesn't run it.
  const player = useLoaded(() => HttpApi.getHasSignup(matchId));
  useKtEvent(ManageSelfMatchPlayerEvent, () => void player.load());
  const isInCharge = player.data !== undefined && player.data !== 1;

  // On devices, scores come in by themselves.
  const isPokerCard = cardPlayingMode === CardPlayingMode.pokerCard;
  const count = useHolderValue(AbnormalEventProvider, ({ total, refereeCount }) =>
    isPokerCard ? total : (refereeCount ?? 0),
  );
  const known = useRef(0);
  useEffect(() => {
    if (count > known.current) void vibration();
    known.current = count;
  }, [count]);

  // Somebody may look at another match above, which then has the counts and the questions to itself.
  const isLookedAt = useHolderValue(MatchDetailsProvider, (match) => match.matchId === openedMatch);

  return (
    <KtScaffold appBar={<KtAppBar title="裁判管理" />}>
      {isLookedAt && <Engine matchId={matchId} />}
      <div className={styles.items}>
        {isInCharge && (
          <>
            <Item title="队伍管理" icon={PeopleIcon} onTap={() => void KtRouter.goJudgeSignInPage(view)} />
            <Item
              title="比赛管理"
              icon={MatchIcon}
              badge={count}
              onTap={() => void KtRouter.goJudgeMatchManagementPage(view)}
            />
            <Item title="成绩排名" icon={RankingIcon} onTap={() => void KtRouter.goJudgeRankingPage(view)} />
            <Item title="广播消息" icon={BroadcastIcon} onTap={() => void KtRouter.goJudgeBroadCastMessagePage(view)} />
            <Item
              title="投屏控制"
              icon={ScreenIcon}
              onTap={() => void KtRouter.goJudgeScreenCastingPage(view, matchId)}
            />
          </>
        )}
        {isCreator && (
          <Item
            title="添加裁判"
            icon={AddPersonIcon}
            onTap={() => void KtRouter.goJudgeAddRefereePage(view, matchId)}
          />
        )}
      </div>
    </KtScaffold>
  );
}

const Item = ({ icon: Icon, ...cell }: { icon: typeof PeopleIcon } & ComponentProps<typeof KtCell>) => (
  <div className={styles.item}>
    <KtCell {...cell} iconSlot={<Icon size={22} color="var(--gold)" />} titlePadding="0 12px" titleWidth={160} />
  </div>
);

/** What goes on beneath the other pages. It draws nothing, so that its news cost the phone nothing. */
function Engine({ matchId }: { matchId: number }) {
  const [{ data: counts }, recount] = useWatched(() => KtWsApi.getMatchLiveTableCount(matchId));
  useKtEvent(ModifyGradesEvent, recount);
  useEffect(() => {
    if (counts) read(AbnormalEventProvider).initData(counts);
  }, [counts]);
  // The next match begins without the events of this one.
  useEffect(() => () => read(AbnormalEventProvider).clear(), []);
  useQuestions(matchId, recount);
  return null;
}

/** Asks for the tables' pages whether they are sure, and does it. */
function useQuestions(matchId: number, recount: () => void): void {
  const view = useView();
  const ask = (question: ReactNode, run: () => Promise<unknown>, done: string) =>
    KtCustomDialog.show(view, {
      title: '提示',
      content: (
        <KtText className={styles.question} fontSize="text" color="var(--text-dim)" maxLines={3} textAlign="center">
          {question}
        </KtText>
      ),
      showCancelButton: true,
      showConfirmButton: true,
      confirmAutoClose: true,
      onConfirm() {
        // The page that asked waits, not this one beneath it; and a failure is told on whichever is open by then.
        const page = { mounted: true, entry: stack.topPage as Entry };
        void userRequest(page, async () => {
          await run();
          KtToast.showToast(done);
        });
      },
    });

  const askMatchState = (verb: string, tableId: number | null, run: () => Promise<unknown>, done: string) => {
    const what = tableId === null ? '全部' : <Table id={tableId} />;
    const question = (
      <>
        <ErrorIcon size={16} color="var(--alert)" /> 确定要{verb}
        {what}比赛吗？
      </>
    );
    ask(question, run, done);
  };
  useKtEvent(PauseMatchEvent, ({ tableId }) =>
    askMatchState('暂停', tableId, () => HttpApi.stopMatch(matchId, tableId), '暂停比赛成功'),
  );
  useKtEvent(ResumeMatchEvent, ({ tableId }) =>
    askMatchState('恢复', tableId, () => HttpApi.resumeMatch(matchId, tableId), '正在恢复比赛'),
  );

  useKtEvent(CallRefereeEvent, ({ tableId }) =>
    ask(
      <>
        确定要处理
        <Table id={tableId} />
        的呼叫吗？
      </>,
      async () => {
        await HttpApi.sendMatchCallRefereeFinish(matchId, tableId);
        recount();
      },
      '处理成功',
    ),
  );
}

const Table = ({ id }: { id: number }) => <b>{DirectionType.getSeatNum(id)}号桌</b>;

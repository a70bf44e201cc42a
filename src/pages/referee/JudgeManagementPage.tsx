import { type ComponentProps, useEffect, useRef } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { vibration } from '../../common/device.ts';
import { CardPlayingMode } from '../../common/enums.ts';
import { LiveTablesEvent, ModifyGradesEvent } from '../../common/events.ts';
import { useKtEvent, useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { stack } from '../../navigation/stack.ts';
import type { ApiError } from '../../net/api_error.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';
import {
  AddPersonIcon,
  BroadcastIcon,
  MatchIcon,
  PeopleIcon,
  RankingIcon,
  ScreenIcon,
} from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtCell } from '../../ui/display/KtCell.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useWatched } from '../../ui/useLoaded.ts';
import { useIsPlayer } from '../shared/matches/useIsPlayer.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import styles from './JudgeManagementPage.module.css';
import { useScoreBoard } from './useScoreBoard.ts';

/**
 * All that a referee does, each on a page of its own. This one stays beneath them and works for them all: it counts the
 * tables that need somebody.
 */
export default function JudgeManagementPage({ extra: matchId }: { extra: number }) {
  const match = useMatch(matchId);
  useScoreBoard(matchId);
  useDismissal(match);
  const { isCreator, cardPlayingMode } = match;
  const { isPlayer, isSettled } = useIsPlayer(match);

  // On devices, scores come in by themselves.
  const isPokerCard = cardPlayingMode === CardPlayingMode.pokerCard;
  const count = useHolderValue(match.abnormalEvents, ({ total, refereeCount }) =>
    isPokerCard ? total : (refereeCount ?? 0),
  );
  const known = useRef(0);
  useEffect(() => {
    if (count > known.current) void vibration();
    known.current = count;
  }, [count]);

  return (
    <KtScaffold appBar={<KtAppBar title="裁判管理" />}>
      <Engine match={match} />
      <div className={styles.items}>
        {isPlayer && !isCreator && <KtNoItemsFoundIndicator hintText="您已报名参赛，由其他裁判员管理" />}
        {isPlayer === false && (
          <>
            <Item title="队伍管理" icon={PeopleIcon} onTap={() => void KtRouter.goJudgeSignInPage(matchId)} />
            <Item
              title="比赛管理"
              icon={MatchIcon}
              badge={count}
              onTap={() => void KtRouter.goJudgeMatchManagementPage(matchId)}
            />
            <Item title="成绩排名" icon={RankingIcon} onTap={() => void KtRouter.goJudgeRankingPage(matchId)} />
            <Item
              title="广播消息"
              icon={BroadcastIcon}
              onTap={() => void KtRouter.goJudgeBroadCastMessagePage(matchId)}
            />
            <Item title="投屏控制" icon={ScreenIcon} onTap={() => void KtRouter.goJudgeScreenCastingPage(matchId)} />
          </>
        )}
        {/* Any sooner, the others would push it away from under a finger. */}
        {isCreator && isSettled && (
          <Item title="添加裁判" icon={AddPersonIcon} onTap={() => void KtRouter.goJudgeAddRefereePage(matchId)} />
        )}
      </div>
    </KtScaffold>
  );
}

/** Whoever is no referee any more leaves the console, with all that is open on it. */
function useDismissal(match: MatchDetailsProvider): void {
  const { entry } = useView();
  const isDismissed = useHolderValue(match, ({ isJudge }) => isJudge === false);
  useEffect(() => {
    if (!isDismissed) return;
    KtToast.showToast('您已不是该赛事的裁判员');
    while (entry.mounted && stack.popPage());
  }, [entry, isDismissed]);
}

const Item = ({ icon: Icon, ...cell }: { icon: typeof PeopleIcon } & ComponentProps<typeof KtCell>) => (
  <div className={styles.item}>
    <KtCell {...cell} iconSlot={<Icon size={22} color="var(--gold)" />} titlePadding="0 12px" titleWidth={160} />
  </div>
);

/** What goes on beneath the other pages. It draws nothing, so that its news cost the phone nothing. */
function Engine({ match }: { match: MatchDetailsProvider }) {
  const { matchId } = match;
  const [{ data: counts }, recount] = useWatched(() =>
    KtWsApi.getMatchLiveTableCount(matchId).catch(async (failure: ApiError) => {
      // The match may have been called off, or the referee dismissed.
      if (failure.isRefusal) await KtWsApi.getMatchDetail(matchId);
      throw failure;
    }),
  );
  useKtEvent(LiveTablesEvent, recount);
  useKtEvent(ModifyGradesEvent, recount);
  useEffect(() => {
    if (counts) match.abnormalEvents.initData(counts);
  }, [match, counts]);
  // Nobody counts on when the console has closed.
  useEffect(() => () => match.abnormalEvents.clear(), [match]);
  return null;
}

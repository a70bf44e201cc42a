/*
 * Puts the whole page of one match together around a single provider from useLiveMatch, which the
 * scoreboard, the tabs, the foot and the shortcuts all receive. The source of the visit decides
 * which foot is drawn and whether the poster opens by itself. Until the match is loaded just the
 * bar with the title and the row of tabs stand there; the parts that read the match are added
 * afterwards. A hint from useLiveMatch replaces everything but the title.
 */
import { DetailPageSourceType } from '../../common/enums.ts';
import { useFirstFrame } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { Extra } from '../../navigation/routes.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { useHolder, useHolderValue } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTabs } from '../../ui/display/KtTabs.tsx';
import { KtTabView } from '../../ui/display/KtTabView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useTabController } from '../../ui/display/tab_controller.ts';
import { KtShareDialog } from '../../ui/share/poster.tsx';
import { ShareIconWidget } from '../../ui/share/ShareIconWidget.tsx';
import { AwardByLiveTournamentDetails } from './AwardByLiveTournamentDetails.tsx';
import { InfoByLiveTournamentDetails } from './InfoByLiveTournamentDetails.tsx';
import { KtShareMatchDialog } from './KtShareMatchDialog.tsx';
import { LiveTournamentDetailsBottomLayout } from './LiveTournamentDetailsBottomLayout.tsx';
import { LiveTournamentDetailsEditBottomLayout } from './LiveTournamentDetailsEditBottomLayout.tsx';
import styles from './LiveTournamentDetailsPage.module.css';
import { LiveTournamentDetailsScoreBoard } from './LiveTournamentDetailsScoreBoard.tsx';
import { PlayerByLiveTournamentDetails } from './PlayerByLiveTournamentDetails.tsx';
import { RankByLiveTournamentDetails } from './RankByLiveTournamentDetails.tsx';
import { RuleByLiveTournamentDetails } from './RuleByLiveTournamentDetails.tsx';
import { shortcutsOf } from './shortcuts.ts';
import { useLiveMatch } from './useLiveMatch.ts';

/** A live tournament as its players, referees and visitors follow it: how it stands, all about it, and what to do next. */
export default function LiveTournamentDetailsPage({ extra }: { extra: Extra<'/live-tournament-details-page'> }) {
  const { matchId, source } = extra;
  // True when the user comes straight from creating the match. That makes the loading quiet and
  // brings up the poster at once.
  const isNew = DetailPageSourceType.isCreate(source);
  const { match, hint } = useLiveMatch(matchId, { isQuiet: isNew });
  const tabs = useTabController();
  const share = () => KtShareDialog.show(<KtShareMatchDialog matchId={matchId} />);
  // Opening the poster pushes onto the navigation stack, so it waits for the first frame instead
  // of happening during the render.
  useFirstFrame(() => isNew && share());
  // Follows the title alone, with an empty text standing in for a missing one, as the bar is drawn
  // before the match has arrived.
  const title = useHolderValue(match, ({ title }) => title) ?? '';
  // Comes after all the hooks, because a hint may appear or vanish between renders and the number
  // of hooks must stay the same. This variant has no sharing, no foot and no tabs.
  if (hint)
    return (
      <KtScaffold appBar={<KtAppBar name={title} />}>
        <KtNoItemsFoundIndicator hintText={hint} />
      </KtScaffold>
    );
  // The titles of the tabs and the views under them have to stay in the same order, as nothing but
  // the shared controller connects them. Moving "奖励", for example, means moving
  // AwardByLiveTournamentDetails as well.
  return (
    <KtScaffold
      appBar={<KtAppBar name={title} right={<ShareIconWidget onTap={share} />} />}
      bottomNavigationBar={
        match.isLoaded &&
        (DetailPageSourceType.isEdit(source) ? (
          <LiveTournamentDetailsEditBottomLayout match={match} />
        ) : (
          <LiveTournamentDetailsBottomLayout match={match} />
        ))
      }
      floatingActionButton={match.isLoaded && <LiveTournamentDetailsSignInAccess match={match} />}
    >
      <div className={styles.page}>
        <div className={styles.board}>{match.isLoaded && <LiveTournamentDetailsScoreBoard match={match} />}</div>
        <KtTabs
          controller={tabs}
          tabs={[{ title: '赛制' }, { title: '计分规则' }, { title: '奖励' }, { title: '运动员' }, { title: '排名' }]}
          isScrollable={false}
          height={58}
        />
        {match.isLoaded && (
          <KtTabView controller={tabs}>
            <InfoByLiveTournamentDetails match={match} />
            <RuleByLiveTournamentDetails match={match} />
            <AwardByLiveTournamentDetails match={match} />
            <PlayerByLiveTournamentDetails match={match} />
            <RankByLiveTournamentDetails match={match} />
          </KtTabView>
        )}
      </div>
    </KtScaffold>
  );
}

/**
 * Holds up to two buttons at the edge of the page: one to the sign-in page, one to the referee's
 * console. The first tab asks shortcutsOf as well, so its text makes way under the same conditions
 * that show the buttons here.
 */
function LiveTournamentDetailsSignInAccess({ match }: { match: MatchDetailsProvider }) {
  const { matchId } = match;
  // Following the holder lets a button come or go when the match changes while the page is open.
  const { hasTicket, hasConsole } = shortcutsOf(useHolder(match));
  return (
    <div className={styles.shortcuts}>
      {hasTicket && (
        <KtGestureDetector className={styles.shortcut} onTap={() => void KtRouter.goLiveTournamentSignInPage(matchId)}>
          <KtText fontSize={13} color="var(--text-dim)">
            打印签到
          </KtText>
        </KtGestureDetector>
      )}
      {hasConsole && (
        <KtGestureDetector
          className={`${styles.shortcut} ${styles.light}`}
          onTap={() => void KtRouter.goJudgeManagementPage(matchId)}
        >
          <KtText fontSize={13}>裁判管理</KtText>
        </KtGestureDetector>
      )}
    </div>
  );
}

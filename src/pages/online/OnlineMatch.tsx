/*
 * Shows the online matches in groups: those of the zones first, then one group for each level of
 * membership, with two matches at most and a way to the full list. One polled request brings the
 * matches of every group, and matchesOf divides them on each render. A MatchListEvent or a pull on
 * the list loads them again.
 */
import { VipLevel } from '../../common/enums.ts';
import { MatchListEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from '../../ui/display/KtRefreshIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { usePolled } from '../../ui/useLoaded.ts';
import { KtAppBarByMainPage } from '../shared/KtAppBarByMainPage.tsx';
import { MatchItemView } from '../shared/matches/MatchItemView.tsx';
import styles from './OnlineMatch.module.css';
import { getOnlineMatches, levels, matchesOf, nameOf } from './online_matches.ts';

/** The fourth tab: the way into online play, by level of membership. */
export function OnlineMatch() {
  // Until something has arrived, data is an empty list, so the grouping below needs no check.
  // isSettled then tells that apart from a result without matches.
  const {
    data = [],
    isSettled,
    load,
  } = usePolled(getOnlineMatches, {
    memory: 'online matches',
    isCalm: true,
    overlay: true,
    toast: true,
  });
  // The user has signed up, or a match begins.
  useKtEvent(MatchListEvent, () => void load());

  // Follows the order of levels, whatever order the server sends, and drops the groups that would
  // be empty.
  const groups = levels
    .map((level) => ({ level, matches: matchesOf(data, level) }))
    .filter(({ matches }) => matches.length > 0);
  // The badge is tied to undefined and not to a falsy level, because level 0 has a badge too. The
  // note that nothing was found waits for isSettled, or it would show up during the first load.
  return (
    <KtScaffold safeAreaBottom={false} appBar={<KtAppBarByMainPage section="online" />}>
      <KtRefreshIndicator onRefresh={() => void load({ overlay: true, toast: true })}>
        {groups.map(({ level, matches }) => (
          <section key={nameOf(level)} className={styles.group}>
            <div className={styles.title}>
              <KtTitle
                title={nameOf(level)}
                titleRightSlot={level !== undefined && <Badge level={level} />}
                needDefaultRightSlot
                onTapByRight={() => void KtRouter.goOnlineVipLevelMatchPage(level)}
              />
            </div>
            {matches.slice(0, 2).map((match) => (
              <MatchItemView key={match.id} match={match} />
            ))}
          </section>
        ))}
        {isSettled && !groups.length && <KtNoItemsFoundIndicator />}
      </KtRefreshIndicator>
    </KtScaffold>
  );
}

/**
 * Icons of VIP levels are drawn slightly taller, 18 instead of 15.
 */
const Badge = ({ level }: { level: number }) => (
  <img className={styles.badge} src={VipLevel.getVipIcon(level)} alt="" height={VipLevel.isVip(level) ? 18 : 15} />
);

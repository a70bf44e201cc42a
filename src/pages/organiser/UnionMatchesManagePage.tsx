/*
 * Shows a zone's matches in two short sections, offline first, and links each to its full list.
 * Both lists are loaded together as one value, and they load again when the user pulls the page
 * down or a `MatchManageEvent` is fired, for instance after a deletion elsewhere. A section exists
 * only while it has matches.
 */
import { HttpApi } from '../../api/http_api.ts';
import { MatchType } from '../../common/enums.ts';
import { MatchManageEvent } from '../../common/events.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from '../../ui/display/KtRefreshIndicator.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { keyOf } from '../../ui/keys.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { type Creator, MatchItemViewByMatchManage } from './MatchItemViewByMatchManage.tsx';
import styles from './UnionMatchesManagePage.module.css';

const { online, offline } = MatchType;

/** The first matches of a zone, in its halls and online, with the way to all of them. */
export function UnionMatchesManagePage({ creatorType, creatorId }: Creator) {
  // Asks for page 1 with a page size of 2, so a section shows two matches at most.
  const firstOf = (matchType: number) => HttpApi.getMatchManagementList(creatorId, creatorType, matchType, 1, 2);
  // The online list is requested only after the offline one has arrived. If either fails the whole
  // function rejects, so half a result is never stored.
  const matches = usePolled(async () => ({ offline: await firstOf(offline), online: await firstOf(online) }), {
    isCalm: true,
    overlay: true,
    toast: true,
  });
  useKtEvent(MatchManageEvent, () => void matches.load());

  // An empty section is dropped with its title and its link. Before the first answer both are
  // empty as well, which is why the hint for no items also waits for `isSettled`.
  const sections = [
    { title: '线下赛事管理', matchType: offline, list: matches.data?.offline ?? [] },
    { title: '线上赛事管理', matchType: online, list: matches.data?.online ?? [] },
  ].filter(({ list }) => list.length > 0);
  return (
    <KtRefreshIndicator onRefresh={() => matches.load({ toast: true })}>
      {sections.map(({ title, matchType, list }) => (
        <section key={title} className={styles.section}>
          <KtTitle
            title={title}
            titleSize={14}
            needDefaultRightSlot
            onTapByRight={() => void KtRouter.goMatchManageDetailPage(creatorId, creatorType, matchType)}
          />
          {list.map((match) => (
            <MatchItemViewByMatchManage key={keyOf(match)} {...{ match, creatorType, creatorId }} />
          ))}
        </section>
      ))}
      {matches.isSettled && !sections.length && <KtNoItemsFoundIndicator />}
    </KtRefreshIndicator>
  );
}

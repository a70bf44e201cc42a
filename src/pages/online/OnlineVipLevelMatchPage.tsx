/*
 * Shows the complete list for one level, or for the zones when the level is undefined. It makes
 * the same request as the online tab and filters the result with the same matchesOf.
 */
import { MatchListEvent } from '../../common/events.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { MatchItemView } from '../shared/matches/MatchItemView.tsx';
import { getOnlineMatches, matchesOf, nameOf } from './online_matches.ts';

/** All online matches of one level, or those of the zones. */
export default function OnlineVipLevelMatchPage({ extra: level }: { extra: Extra<'/online-vip-level-match-page'> }) {
  // The query ignores page numbers and brings everything at once, so loading further pages is
  // turned off; it would bring the same matches again.
  return (
    <KtScaffold appBar={<KtAppBar title={nameOf(level)} />}>
      <KtListView
        follows={MatchListEvent}
        query={async () => matchesOf(await getOnlineMatches(), level)}
        itemBuilder={(match) => <MatchItemView match={match} />}
        autoPageLoad={false}
        innerPaddingTop={10}
      />
    </KtScaffold>
  );
}

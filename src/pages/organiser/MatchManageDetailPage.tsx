/*
 * Shows the full list for one match type under a matching title. Any type other than offline gets
 * the online title, while the list receives the type unchanged.
 */
import { MatchType } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { MatchManageFragment } from './MatchManageFragment.tsx';

/** What the overview of a zone's matches shows the first of. */
export default function MatchManageDetailPage({ extra }: { extra: Extra<'/match-manage-detail-page'> }) {
  return (
    <KtScaffold appBar={<KtAppBar title={extra.matchType === MatchType.offline ? '线下赛事管理' : '线上赛事管理'} />}>
      <MatchManageFragment {...extra} />
    </KtScaffold>
  );
}

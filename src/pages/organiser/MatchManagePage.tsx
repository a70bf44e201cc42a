import { MatchLevel } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { MatchManageFragment } from './MatchManageFragment.tsx';
import { UnionMatchesManagePage } from './UnionMatchesManagePage.tsx';

/** The matches of a venue, which are all played in its halls, or an overview of those of a zone. */
export default function MatchManagePage({ extra: creator }: { extra: Extra<'/match-manage-page'> }) {
  const isVenue = creator.creatorType === MatchLevel.community;
  return (
    <KtScaffold appBar={<KtAppBar title={isVenue ? '赛馆赛事管理' : '赛区赛事管理'} />}>
      {isVenue ? <MatchManageFragment {...creator} matchType={2} /> : <UnionMatchesManagePage {...creator} />}
    </KtScaffold>
  );
}

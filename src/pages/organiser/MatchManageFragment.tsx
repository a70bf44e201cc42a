import { HttpApi } from '../../api/http_api.ts';
import { MatchManageEvent } from '../../common/events.ts';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { type Creator, MatchItemViewByMatchManage } from './MatchItemViewByMatchManage.tsx';

/** All matches of a venue or zone that are played online (1), or in its halls (2). */
export function MatchManageFragment({ matchType, creatorType, creatorId }: Creator & { matchType: number }) {
  return (
    <KtListView
      follows={MatchManageEvent}
      query={(page, pageSize) => HttpApi.getMatchManagementList(creatorId, creatorType, matchType, page, pageSize)}
      itemBuilder={(match) => <MatchItemViewByMatchManage {...{ match, creatorType, creatorId }} />}
    />
  );
}

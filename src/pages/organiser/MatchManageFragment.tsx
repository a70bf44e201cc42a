import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { MatchManageEvent } from '../../common/events.ts';
import type { MatchManagementListItemData } from '../../models/managed_matches.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtListView } from '../../ui/display/KtListView.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { type Creator, MatchItemViewByMatchManage } from './MatchItemViewByMatchManage.tsx';

/** All matches of a venue or zone that are played online (1), or in its halls (2). */
export function MatchManageFragment({ matchType, creatorType, creatorId }: Creator & { matchType: number }) {
  const list = useRef<KtListViewState<MatchManagementListItemData>>(null);
  useKtEvent(MatchManageEvent, () => void list.current?.renew());
  return (
    <KtListView
      ref={list}
      query={(page, pageSize) => HttpApi.getMatchManagementList(creatorId, creatorType, matchType, page, pageSize)}
      itemBuilder={(match) => <MatchItemViewByMatchManage {...{ match, creatorType, creatorId }} />}
    />
  );
}

/*
 * Draws the button that collects a deal or cancels that, and sends the matching request. The state
 * lives in `deal.detail`, which is changed in place rather than copied into React state. After
 * success the button redraws itself and fires `MatchRecordListEvent`, on which the collection page
 * reloads.
 */
import { useReducer } from 'react';
import { KtWsApi } from '../../api/ws_api.ts';
import { KtEvent, MatchRecordListEvent } from '../../common/events.ts';
import { hasPlayed } from '../../models/deals.ts';
import type { Game } from '../../models/hands.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { CollectedIcon, CollectIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import styles from './CollectionButton.module.css';

/** Keeps a deal that the user has played, or lets it go. The deal itself remembers which, wherever it is shown next. */
export function CollectionButton({ deal }: { deal: Game }) {
  const { userId } = useHolder(UserInfoProvider);
  const request = useUserRequest();
  // React doesn't notice a change inside `detail`, so the counter exists only to force a new
  // render.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const { detail } = deal;
  // Has to stay below the hooks, whose number and order must not differ between renders.
  if (!detail || !hasPlayed(deal, userId)) return null;

  const isCollected = detail.is_collect ?? false;
  const toggle = () =>
    void request(async () => {
      // The order matters: the flag changes only after the server has agreed, so a failed request
      // leaves the button as it was. `isCollected` still holds the value from before the tap,
      // which is why the toast for true reports a cancelled collection.
      const id = detail.id ?? 0;
      await (isCollected ? KtWsApi.cancelCollectMatchRecord(id) : KtWsApi.collectMatchRecord(id));
      detail.is_collect = !isCollected;
      redraw();
      KtEvent.fire(new MatchRecordListEvent());
      KtToast.showToast(isCollected ? '取消收藏成功' : '收藏成功');
    });
  const Icon = isCollected ? CollectedIcon : CollectIcon;
  return (
    <KtGestureDetector className={styles.button} onTap={toggle}>
      <Icon size={15} color={isCollected ? 'var(--gold)' : 'var(--text-dim)'} />
      <KtText color={isCollected ? 'var(--text-off)' : 'var(--text-dim)'} fontSize="small">
        {isCollected ? '已收藏' : '收藏'}
      </KtText>
    </KtGestureDetector>
  );
}

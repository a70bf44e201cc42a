/*
 * Shows the message centre: up to two messages for each group that has some, under a title with
 * the group's unread count. The rows come from one polled list and the counts from
 * UnreadMsgCountProvider, so the two are updated independently. MsgCountEvent links this page with
 * the others: it loads the list again when told that messages have changed, and it fires the event
 * itself once it is on screen.
 */
import { HttpApi } from '../../api/http_api.ts';
import { MessageGroupType } from '../../common/enums.ts';
import { KtEvent, MsgCountEvent } from '../../common/events.ts';
import { useFirstFrame, useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UnreadMsgCountProvider } from '../../state/messages.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtBadge } from '../../ui/display/KtBadge.tsx';
import { KtNoItemsFoundIndicator } from '../../ui/display/KtNoItemsFoundIndicator.tsx';
import { KtRefreshIndicator } from '../../ui/display/KtRefreshIndicator.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { keyOf } from '../../ui/keys.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { ItemViewByMessageCentral, setRead } from './ItemViewByMessageCentral.tsx';
import styles from './MessageCentralPage.module.css';

/** What the user has been written, the latest of each group. Those who run something find its messages first. */
export default function MessageCentralPage() {
  const { messageGroup1, messageGroup2, messageGroup3 } = useHolder(UnreadMsgCountProvider);
  const messages = usePolled(HttpApi.getSystemMessageGroupList, { isCalm: true, toast: true });
  // Only an event with refreshList true loads the list; one with false concerns the counts alone.
  useKtEvent(MsgCountEvent, ({ refreshList }) => refreshList && void messages.load());
  // Passes false because the list is already being loaded by usePolled. With true, the listener
  // above would load it a second time.
  useFirstFrame(() => KtEvent.fire(new MsgCountEvent(false)));
  // The data is there by the time this runs, since a row has to be loaded before it can be tapped.
  const onRead = (id: string) => messages.change(setRead(messages.data!, id));

  // The order here is the order on screen: 3, 2, 1. Groups without rows are dropped together with
  // their title, and a message of another group, say 7, appears nowhere.
  const groups = [
    { group: 3, unread: messageGroup3 },
    { group: 2, unread: messageGroup2 },
    { group: 1, unread: messageGroup1 },
  ]
    .map((group) => ({ ...group, rows: messages.data?.filter((row) => row.message_group === group.group) ?? [] }))
    .filter(({ rows }) => rows.length);
  return (
    <KtScaffold appBar={<KtAppBar title="消息中心" />}>
      <KtRefreshIndicator onRefresh={() => void messages.load({ toast: true })}>
        {groups.map(({ group, unread, rows }) => (
          <section key={group} className={styles.group}>
            <KtTitle
              title={MessageGroupType.getName(group)}
              titleRightSlot={
                <span className={styles.count}>
                  <KtBadge value={unread} />
                </span>
              }
              needDefaultRightSlot
              onTapByRight={() => void KtRouter.goMessageGroupPage(group)}
            />
            {rows.slice(0, 2).map((message) => (
              <ItemViewByMessageCentral key={keyOf(message)} message={message} onRead={onRead} />
            ))}
          </section>
        ))}
        {!groups.length && <KtNoItemsFoundIndicator />}
      </KtRefreshIndicator>
    </KtScaffold>
  );
}

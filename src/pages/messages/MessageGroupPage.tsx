/*
 * Shows the messages of one group page by page and lets the user mark them as read, one at a time
 * or all together. A single message is changed in the loaded list, while reading all of them asks
 * the server and then renews the list. Both ways end in a MsgCountEvent, by which the message
 * centre loads its own list again.
 */
import { useRef } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { MessageGroupType } from '../../common/enums.ts';
import { KtEvent, MsgCountEvent } from '../../common/events.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { ReadAllIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import type { KtListViewState } from '../../ui/display/list_view_state.ts';
import { useUserRequest } from '../../ui/feedback/request.ts';
import lists from '../shared/lists.module.css';
import { ItemViewByMessageCentral, setRead } from './ItemViewByMessageCentral.tsx';
import styles from './MessageGroupPage.module.css';

/** All messages of a group. */
export default function MessageGroupPage({ extra: group }: { extra: number }) {
  const request = useUserRequest();
  const list = useRef<KtListViewState<SystemMessageData>>(null);
  // Does nothing once the page is gone, because the ref is null by then.
  const renew = () => void list.current?.renew();

  /** The centre below follows. */
  const tellRead = () => KtEvent.fire(new MsgCountEvent(true));
  // Takes the item list as it is at this moment, not as it was when the row was tapped, so a
  // reload in between does not undo the mark. If no list is loaded, the others are still told.
  const onRead = (id: string) => {
    const { current } = list;
    if (current?.itemList) current.itemList = setRead(current.itemList, id);
    tellRead();
  };
  // The order matters: the server has to know first, or the renewed list would still bring unread
  // messages. If the call fails, neither of the next two steps runs. If the user has left
  // meanwhile, renew does nothing, but the event still reaches the centre.
  const readAll = () =>
    void request(async () => {
      await HttpApi.setSystemMessageRead({ messageGroup: group });
      renew();
      tellRead();
    });
  const askToReadAll = () => KtCustomDialog.text('是否已读所有消息？', '提示', { onConfirm: readAll });
  return (
    <KtScaffold
      appBar={<KtAppBar title={MessageGroupType.getName(group)} right={<ReadAll />} onTapByRight={askToReadAll} />}
    >
      <div className={lists.content}>
        <KtListView
          ref={list}
          follows
          query={(page, pageSize) => HttpApi.getSystemMessageList(group, page, pageSize)}
          itemBuilder={(message) => <ItemViewByMessageCentral message={message} onRead={onRead} />}
        />
      </div>
    </KtScaffold>
  );
}

const ReadAll = () => (
  <span className={styles.readAll}>
    <KtText color="var(--text-dim)" fontSize="small">
      一键已读
    </KtText>
    <ReadAllIcon size={16} color="var(--text-dim)" />
  </span>
);

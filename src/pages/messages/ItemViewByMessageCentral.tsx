/*
 * Draws one row of a message list and decides by the message's type how it reads and where a tap
 * leads. Types in the kinds table build their words from ext and open a page of their own. Others
 * show their content, and lead to the general detail page only if useIsCut finds that it doesn't
 * fit. A tap also reports the message as read; after the server agrees, onRead tells the owner of
 * the list, for whose data setRead makes the matching change.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { MessageStatus, OperatorResult, SystemMessageType } from '../../common/enums.ts';
import { KtEvent, MsgCountEvent } from '../../common/events.ts';
import { logger } from '../../common/logger.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { MessageExt, SystemMessageData } from '../../models/messages.ts';
import { KtRouter } from '../../navigation/router.ts';
import { ForwardIcon } from '../../ui/display/icons.tsx';
import { KtBadge } from '../../ui/display/KtBadge.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import { useDayNames } from '../../ui/usePolling.ts';
import styles from './ItemViewByMessageCentral.module.css';

type Row = {
  message: SystemMessageData;
  /** The server has it as read. The list may have been loaded anew since the tap, and knows it by its id. */
  onRead: (id: string) => void;
};

/** One message of a list. A tap marks it as read and opens its page, if it has one. */
export function ItemViewByMessageCentral({ message, onRead }: Row) {
  const { id, message_type: type, title, create_time: time } = message;
  const isUnread = message.status === MessageStatus.unread;
  // A type that isn't in the table gives undefined, and the row falls back on the message's own
  // content.
  const kind = kinds[type ?? 0];
  // The ref is attached only where there is no kind. For the others nothing is measured and isCut
  // stays false.
  const [text, isCut] = useIsCut();
  useDayNames();
  // Undefined means that there is nothing more to see: the 查看详情 line is left out and a tap only
  // marks the message as read.
  const open = kind?.open ?? (isCut ? KtRouter.goMessageDetailPage : undefined);
  // Grey means that nothing is left to do. A message that has been read but needs a decision keeps
  // its colours as long as operator_result is waiting.
  const isSettled =
    !isUnread && !(SystemMessageType.isNeedToDeal(type) && message.operator_result === OperatorResult.waiting);

  const markAsRead = async () => {
    // Once the list has the message as read, further taps send nothing.
    if (!id || !isUnread) return;
    try {
      // The server comes first, then the row and the event for the counters. If the call fails,
      // neither of them follows, so the message stays unread here and the next tap tries again.
      await HttpApi.setSystemMessageRead({ recordId: id });
      onRead(id);
      KtEvent.fire(new MsgCountEvent(false));
    } catch (e) {
      logger.error('setSystemMessageRead: ', e);
    }
  };
  const color = (normal: string) => (isSettled ? 'var(--text-off)' : normal);
  return (
    <KtGestureDetector
      className={`${styles.message} ${isSettled ? styles.settled : ''}`}
      onTap={() => {
        // Neither call is awaited: the page opens at once, and a slow or failed report doesn't
        // hold it up.
        void markAsRead();
        void open?.(message);
      }}
    >
      <span className={styles.line}>
        <KtText color={color('var(--text-soft)')} fontWeight={500} maxLines={3}>
          {title ?? '--'}
        </KtText>
        <KtText color={color('var(--text-dim)')} fontSize="small">
          {time !== null && KtTimeUtil.formatTimestampForTodayOrNot(time)}
        </KtText>
      </span>
      {kind ? (
        <KtRichText
          fontSize="text"
          lineHeight={1.6}
          color={color('var(--text-dim)')}
          spans={kind
            .words(message.ext ?? ({} as Partial<MessageExt>))
            .map((text, i) => ({ text, color: color(i % 2 ? 'var(--gold)' : 'var(--text-dim)') }))}
        />
      ) : (
        <span ref={text}>
          <KtText fontSize="text" lineHeight={1.6} color={color('var(--text-dim)')} maxLines={20}>
            {message.content ?? '--'}
          </KtText>
        </span>
      )}
      {open && (
        <span className={`${styles.line} ${styles.more}`}>
          <KtText color={color('var(--text-soft)')} fontSize="small">
            查看详情
          </KtText>
          <ForwardIcon size={14} color={color('var(--text-dim)')} />
        </span>
      )}
      {isUnread && (
        <span className={styles.dot}>
          <KtBadge mode="dot" smallSize={8} />
        </span>
      )}
    </KtGestureDetector>
  );
}

/** Whether the text in an element has more lines than it may show. */
function useIsCut() {
  const around = useRef<HTMLSpanElement>(null);
  const [isCut, setCut] = useState(false);
  // A layout effect measures before the browser paints, so a cut text has its detail line from the
  // first frame.
  useLayoutEffect(() => {
    // The ref sits on the span around the text, but the limit of lines applies to the element
    // inside it, so that one is measured.
    const text = around.current?.firstElementChild;
    if (!text) return;
    // scrollHeight covers the whole text, clientHeight only the part on show. They are equal when
    // it fits; with 25 lines and 20 allowed, the first is larger.
    const measure = () => setCut(text.scrollHeight > text.clientHeight);
    // The number of lines depends on the width, so the text is measured again whenever its size
    // changes.
    const observer = new ResizeObserver(measure);
    observer.observe(text);
    measure();
    return () => observer.disconnect();
  }, []);
  return [around, isCut] as const;
}

/** Changes a list in place, so that its rows stay. */
export function setRead(messages: SystemMessageData[], id: string): SystemMessageData[] {
  // An id that is no longer in the list changes nothing. The same array is returned either way.
  const message = messages.find((one) => one.id === id);
  if (message) message.status = 2;
  return messages;
}

type Kind = {
  /**
   * Borrows the type of the general detail page's function, so that a tap can call either of them
   * with the message.
   */
  open: typeof KtRouter.goMessageDetailPage;
  /** What it says, in turn plain and in gold. */
  words: (ext: Partial<MessageExt>) => string[];
};

/** The messages that have a page of their own. All others are read in their row, as far as they fit in. */
const kinds: Record<number, Kind | undefined> = {
  [SystemMessageType.communityJoinRequest]: {
    open: KtRouter.goJoinVerificationCommunityPage,
    // The row paints odd positions gold. The empty first string moves the name to position 1;
    // without it, name and request would swap colours.
    words: ({ user_name, community_title }) => [
      '',
      `"${user_name ?? '用户'}"`,
      ` 申请加入 [${community_title ?? '您的'}] 赛馆 ，请尽快审核！`,
    ],
  },
  [SystemMessageType.allianceJoinRequest]: {
    open: KtRouter.goJoinVerificationUnionPage,
    words: ({ community_title, union_title }) => [
      '',
      `[${community_title ?? '赛馆'}]`,
      ` 申请加入 [${union_title ?? '赛区'}] ，请尽快审核！`,
    ],
  },
  [SystemMessageType.invitationToUnionAdmin]: {
    open: KtRouter.goInvitationToUnionAdminPage,
    // Without a user name its quotes go too, leaving 创建者诚邀您.
    words: ({ union_title, user_name }) => [
      '',
      `[${union_title ?? '赛区'}]`,
      ` 创建者${user_name == null ? '' : `"${user_name}"`}诚邀您担任该赛区管理员，期待您的加入！`,
    ],
  },
  [SystemMessageType.matchInvitation]: {
    open: KtRouter.goMatchInvitationMessagePage,
    words: ({ target_title, user_title, match_level_txt }) => [
      '',
      `[${target_title ?? '赛事'}]`,
      ` ${user_title ?? '主办方'} 诚邀您参与${match_level_txt == null ? '' : `该${match_level_txt}的`}赛事。`,
    ],
  },
  [SystemMessageType.matchRewardDistribution]: {
    open: KtRouter.goMatchRewardDistributionPage,
    // Five parts put the match at position 1 and the result at position 3, both gold. Rank 2 reads
    // 第2名, a missing rank 佳绩.
    words: ({ match_name, rank }) => [
      '恭喜您在',
      ` “${match_name ?? ''}” `,
      '赛事中荣获',
      rank == null ? '佳绩' : `第${rank}名`,
      '，特此为您送上专属奖励。请注意查收！',
    ],
  },
};

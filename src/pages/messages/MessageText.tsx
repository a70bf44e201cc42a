import type { ReactNode } from 'react';
import { KtTimeUtil } from '../../common/time.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './MessageText.module.css';

/** A message in full: what it says, what its kind adds, and who sent it when. */
export const MessageText = ({ message, children }: { message: SystemMessageData; children?: ReactNode }) => (
  <div className={styles.message}>
    <MessageContent message={message} />
    {children}
    <div className={styles.origin}>
      {message.create_time != null && <Small>{KtTimeUtil.timeFormat(message.create_time)}</Small>}
      {message.sender_title != null && <Small>{message.sender_title}</Small>}
    </div>
  </div>
);

export const MessageContent = ({ message }: { message: SystemMessageData }) => (
  <KtText color="var(--text-soft)" lineHeight={1.8} maxLines={100}>
    {message.content}
  </KtText>
);

const Small = ({ children }: { children: string }) => (
  <KtText color="var(--text-dim)" fontSize="small" textAlign="right">
    {children}
  </KtText>
);

/** What the message tells of somebody who wants to be let in. */
export const MessageFact = ({ label, value }: { label: string; value: ReactNode }) => (
  <div className={styles.fact}>
    <KtText color="var(--text-dim)" lineHeight={1.5}>
      {label}
    </KtText>
    <KtText color="var(--text)" lineHeight={1.5} maxLines={999}>
      {value}
    </KtText>
  </div>
);

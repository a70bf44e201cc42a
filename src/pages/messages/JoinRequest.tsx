import type { ReactNode } from 'react';
import { CircleRole, OperatorResult } from '../../common/enums.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { MessageActions, MessageText } from './MessageText.tsx';

type Options = {
  message: SystemMessageData;
  /** The venue or zone as the user sees it now: whoever doesn't run it any more can't decide. */
  circle: { data?: { role: number | null } | null; hasFailed: boolean };
  children: ReactNode;
  onReview: () => void;
};

/** The page of a request to be let in. It is decided where the others are that wait. */
export function JoinRequest({ message, circle, children, onReview }: Options) {
  const mayReview = !circle.hasFailed && CircleRole.isManager(circle.data?.role ?? null);
  const isOpen = message.operator_result === OperatorResult.waiting;
  return (
    <KtScaffold
      appBar={<KtAppBar title={message.title ?? '消息'} />}
      bottomNavigationBar={
        <MessageActions>
          {isOpen ? (
            <KtButton text="前往审核" onTap={mayReview ? onReview : () => KtToast.showToast('当前无权限进入审核')} />
          ) : (
            <SettledButton />
          )}
        </MessageActions>
      }
    >
      <MessageText message={message}>{children}</MessageText>
    </KtScaffold>
  );
}

/** In place of the buttons of a message that needs no answer any more. */
export const SettledButton = () => (
  <KtButton text="已处理" textColor="var(--text-off)" bgColor="var(--raised)" disabled />
);

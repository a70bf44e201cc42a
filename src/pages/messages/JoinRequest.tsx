import type { ReactNode } from 'react';
import { orRefusal } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { CircleRole, OperatorResult } from '../../common/enums.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtFootButton, KtFootButtons } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { SettledButton } from '../shared/circles/SettledButton.tsx';
import { MessageText } from './MessageText.tsx';

type Role = { role: number | null } | null;
type Circle = { data?: Role; hasFailed: boolean; need: () => Promise<Role | undefined> };
type Options = {
  message: SystemMessageData;
  /** The venue or zone as the user sees it now: whoever doesn't run it any more can't decide. */
  circle: Circle;
  /** Whether the applicant belongs there now. */
  isIn: () => Promise<boolean>;
  children: ReactNode;
  onReview: () => void;
};

/** The page of a request to be let in. It is decided where the others are that wait, perhaps by somebody else meanwhile. */
export function JoinRequest({ message, circle, isIn, children, onReview }: Options) {
  const view = useView();
  const request = useUserRequest();
  const { isWaiting, isStillWaiting } = useDecision(message);
  const review = async () => {
    const isMissing = circle.hasFailed && circle.data === undefined;
    const known = isMissing ? await circle.need() : circle.data;
    if (isMissing && known === undefined) return; // why, they have just read
    if (!CircleRole.isManager(known?.role ?? null)) return KtToast.showToast('当前无权限进入审核');
    const isOpen = await isStillWaiting();
    if (!isOpen) KtToast.showToast('该申请已处理');
    else if (view.isOnTop) onReview(); // it takes the place of this page, not of the one below
  };
  return (
    <KtScaffold
      appBar={<KtAppBar title={message.title ?? '消息'} />}
      bottomNavigationBar={
        <KtFootButtons>
          {isWaiting ? <KtFootButton text="前往审核" onTap={() => request(review)} /> : <SettledButton isIn={isIn} />}
        </KtFootButtons>
      }
    >
      <MessageText message={message}>{children}</MessageText>
    </KtScaffold>
  );
}

/** A venue or zone that isn't there any more is nobody's to run. Any other refusal says nothing about that. */
export const orNone = <T,>(asked: Promise<T>): Promise<T | null> =>
  orRefusal(asked, (refusal) => {
    if (refusal.isNotFound) return null;
    throw refusal;
  });

/** Whether a request or an invitation still waits: it may be settled elsewhere while its message is open. */
export function useDecision(message: SystemMessageData) {
  const hasWaited = message.operator_result === OperatorResult.waiting;
  const latest = usePolled(async () => (hasWaited ? HttpApi.getSystemMessage(message) : undefined), { isCalm: true });
  const isWaiting = () => (latest.data ?? message).operator_result === OperatorResult.waiting;
  const isStillWaiting = () => latest.load().then(isWaiting);
  return { isWaiting: isWaiting(), isStillWaiting };
}

/*
 * Shows a single message in full, using the message handed over as the page's extra, so nothing is
 * loaded here.
 */
import type { SystemMessageData } from '../../models/messages.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { MessageText } from './MessageText.tsx';

export default function MessageDetailPage({ extra: message }: { extra: SystemMessageData }) {
  return (
    <KtScaffold appBar={<KtAppBar title={message.title ?? '消息'} />}>
      <MessageText message={message} />
    </KtScaffold>
  );
}

/*
 * Sends a typed text to the match through the API and reports success with a toast. The text field
 * feeds the page's state, and the button sends whatever that state holds at the tap. Sending
 * leaves the state alone, which is why a second tap sends the same words again.
 */
import { useState } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { textLimits } from '../../common/text_limits.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { KtTextField } from '../../ui/forms/KtTextField.tsx';
import { useMatch } from '../shared/matches/useMatch.ts';
import styles from './JudgeManagementBroadcastMessage.module.css';

/** A few words for everybody who plays in the match. They stay, to be sent again. */
export default function JudgeManagementBroadcastMessage({ extra: matchId }: { extra: number }) {
  useMatch(matchId);
  const request = useUserRequest();
  const [text, setText] = useState('');
  // An empty text ends here without a message. The text is not trimmed, so spaces alone count as
  // text.
  const send = () => {
    if (!text) return;
    void request(async () => {
      // The toast has to wait for this: if the call throws, the line after it is skipped and no
      // success is claimed.
      await HttpApi.sendMatchBroadcastMessage(matchId, text);
      KtToast.showToast('推送成功');
    });
  };
  return (
    <KtScaffold appBar={<KtAppBar title="广播消息" />}>
      <div className={styles.panel}>
        <KtText fontSize="text" color="var(--text-soft)">
          推送广播消息
        </KtText>
        <KtTextField
          hint="请输入..."
          maxLines={5}
          maxLength={textLimits.msg_content}
          showCounter
          clearable={false}
          bgColor="var(--bar)"
          onTextChange={setText}
        />
        <KtButton text="确认" width={168} height={40} margin="10px auto 0" onTap={send} />
      </div>
    </KtScaffold>
  );
}

/*
 * Lets the user accept or decline an invitation to become an administrator of a zone. A tap on a
 * button asks for confirmation, then the decision goes to the server in two calls: one for the
 * zone itself and one that records the outcome in the message. Only when both are through does the
 * page tell the others, close itself and, after an acceptance, congratulate. Once useDecision no
 * longer reports the message as waiting, a SettledButton replaces the two answers.
 */
import { orMade } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { OperatorResult } from '../../common/enums.ts';
import { KtEvent, MsgCountEvent } from '../../common/events.ts';
import type { SystemMessageData } from '../../models/messages.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { SettledButton } from '../shared/circles/SettledButton.tsx';
import { useDecision } from './JoinRequest.tsx';
import styles from './PromoteUnionAdminPage.module.css';

/** The creator of a zone asks the user to run it, too. */
export default function PromoteUnionAdminPage({ extra: message }: { extra: SystemMessageData }) {
  const view = useView();
  const request = useUserRequest();
  const { isWaiting } = useDecision(message);
  // A message without ext yields undefined for all three, hence the fallbacks further down.
  const { union_id: unionId, union_title, user_name } = message.ext ?? {};
  const unionTitle = union_title ?? '';

  // If recording fails after the review went through, the page stays open and the user can answer
  // again; both calls are then repeated with the same values.
  const answer = (isAccepted: boolean) =>
    void request(async () => {
      await HttpApi.reviewBecomeUnionAdmin(unionId ?? 0, isAccepted);
      // Records 2 for accepted and 3 for declined. When the answer to this call is lost, the check
      // reads the message again: an operator_result other than waiting means that the record was
      // made, and the flow goes on as after a success.
      await orMade(HttpApi.setSystemMessageRecord(message.id ?? '', isAccepted ? 2 : 3), async () => {
        const { waiting } = OperatorResult;
        // A message that is not found, or has no result, counts as waiting and therefore as not
        // recorded.
        return ((await HttpApi.getSystemMessage(message))?.operator_result ?? waiting) !== waiting;
      });
      // Who has gone back already looks at the messages as they were before.
      KtEvent.fire(new MsgCountEvent(!view.mounted));
      // Closes the entry that belongs to this view, since the user may have moved on while the
      // calls were running.
      view.entry.close();
      if (isAccepted) KtToast.showToast(`恭喜您，您已成为${unionTitle}赛区管理员`);
    });
  const ask = (question: string, isAccepted: boolean) => KtNoTitleDialog.show(question, () => answer(isAccepted));
  return (
    <KtScaffold appBar={<KtAppBar title="成为赛区管理员" />}>
      <section className={styles.invitation}>
        <div className={styles.top}>
          <KtText fontWeight={500}>成为赛区管理员</KtText>
          <KtGestureDetector
            className={styles.zone}
            onTap={() => {
              // Without a zone id there is no page to go to, so the tap does nothing.
              if (unionId) KtRouter.goUnionDetailPage(unionId);
            }}
          >
            <KtText color="var(--text-dim)" fontSize="small">
              赛区详情
            </KtText>
            <img src="assets/images/main/scene_module/back.png" alt="" width={12} height={12} />
          </KtGestureDetector>
        </div>
        <KtRichText
          lineHeight={1.8}
          color="var(--text-dim)"
          spans={[
            { text: `${unionTitle}创建者` },
            { text: ` ${user_name ?? ''} `, color: 'var(--gold)' },
            { text: '邀请您成为该赛区管理员。' },
          ]}
        />
        <KtText color="var(--text-dim)">是否确认成为该赛区管理员？</KtText>
        <div className={styles.buttons}>
          {isWaiting ? (
            <>
              <AnswerButton text="拒绝" color="var(--text-dim)" onTap={() => ask('确定要拒绝成为管理员吗？', false)} />
              <AnswerButton text="接受" color="var(--gold)" onTap={() => ask('确定要成为管理员吗？', true)} />
            </>
          ) : (
            <SettledButton />
          )}
        </div>
      </section>
    </KtScaffold>
  );
}

/**
 * One colour serves both text and border, so the two answers differ by it alone: dim for
 * declining, gold for accepting.
 */
const AnswerButton = ({ text, color, onTap }: { text: string; color: string; onTap: () => void }) => (
  <KtButton
    text={text}
    width={120}
    height={34}
    textColor={color}
    bgColor="transparent"
    borderColor={color}
    borderWidth={1}
    onTap={onTap}
  />
);

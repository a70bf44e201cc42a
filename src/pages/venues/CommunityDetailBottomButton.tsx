/*
 * Picks what stands at the foot of a venue's page from the user's role. A visitor can ask to join
 * or take back an application, and a manager gets the organiser buttons. Both visitor actions are
 * confirmed in a dialog first.
 */
import { HttpApi } from '../../api/http_api.ts';
import { CircleRole, isYes, MatchLevel } from '../../common/enums.ts';
import type { CommunityDetailsProvider } from '../../state/circles.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { DetailSingleButton, OrganiserButtons } from '../shared/circles/DetailButtons.tsx';

/** What there is to do in the venue: to come in, or to hold a match. Members and those whom nothing is known of see none. */
export function CommunityDetailBottomButton({ venue, join }: { venue: CommunityDetailsProvider; join: () => void }) {
  const request = useUserRequest();
  const { id, title, role, applied, isManager } = venue;

  const askToJoin = () => {
    const question = title ? `确定加入【${title}】吗？` : '确定加入该赛馆吗';
    KtCustomDialog.text(question, '加入赛馆', { confirmText: '加入', onConfirm: join });
  };
  const cancelApply = async () => {
    await HttpApi.cancelCommunityApply(id);
    KtToast.showToast('取消申请成功');
  };
  // The check reads `venue.applied` when it is called, not the `applied` of this render. If a
  // manager admits the user while the dialog is open, the answer ends in the refusal and no
  // cancellation is sent.
  const askToCancel = () =>
    openQuestion(
      async () => venue.refusal ?? (isYes(venue.applied) ? undefined : '该申请已处理'),
      (answer) =>
        KtCustomDialog.text('确定取消申请加入该赛馆吗？', '取消申请', {
          onConfirm: () => void request(() => answer(cancelApply)),
        }),
    );

  // Visitor is role 0, so this has to be a comparison: a falsy test would also catch the null of a
  // role not yet known.
  if (role === CircleRole.visitor)
    return isYes(applied) ? (
      <DetailSingleButton text="取消申请" onTap={askToCancel} />
    ) : (
      <DetailSingleButton text="加入赛馆" onTap={askToJoin} />
    );
  return isManager ? <OrganiserButtons id={id} level={MatchLevel.community} /> : null;
}

import { HttpApi } from '../../api/http_api.ts';
import { MatchLevel, ZoneStanding } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import type { UnionDetailsProvider } from '../../state/circles.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { DetailSingleButton, OrganiserButtons } from '../shared/circles/DetailButtons.tsx';
import { JoinBySelectCommunityDialog } from './JoinBySelectCommunityDialog.tsx';

/**
 * What there is to do in the zone. Only venues join it: the one that the page was opened for, or one that the user chooses.
 * Whoever runs the zone holds matches there, and finds the way in only on behalf of a venue.
 */
export function UnionDetailBottomButton({ zone }: { zone: UnionDetailsProvider }) {
  const { id, isManager, communityId, memberStatus } = zone;
  const { join, cancelApply } = useMembership(zone);

  const isApplied = memberStatus === ZoneStanding.applied;
  if (communityId !== null && isApplied) return <DetailSingleButton text="取消申请" onTap={cancelApply} />;
  if (memberStatus === ZoneStanding.none && (communityId !== null || !isManager))
    return <DetailSingleButton text="加入赛区" onTap={join} />;
  return isManager ? <OrganiserButtons id={id} level={MatchLevel.union} /> : null;
}

function useMembership(zone: UnionDetailsProvider) {
  const { id, title, communityId } = zone;
  const view = useView();
  const request = useUserRequest();
  const applyFor = (venueId: number) =>
    void request(async () => {
      await HttpApi.joinUnion(id, venueId);
      KtToast.showToast('已发送加入申请');
    });
  const withdraw = async () => {
    await HttpApi.cancelUnionApply(id, communityId ?? 0);
    KtToast.showToast('取消申请成功');
  };

  const choose = () =>
    void request(async () => {
      const venues = await HttpApi.getApplyCommunityListByUnion(id);
      if (!view.isOnTop) return;
      if (venues.length) JoinBySelectCommunityDialog.show({ unionId: id, venues });
      else
        KtCustomDialog.text('您没有可加入赛区的赛馆！只有赛馆管理员才可加入赛区！', '加入赛区', {
          confirmText: '创建赛馆',
          onConfirm: KtRouter.goCreateCommunityPage,
        });
    });

  return {
    join() {
      if (communityId === null) return choose();
      // Whether this venue can join, only the server knows, and says why not: it may wait at another zone.
      KtCustomDialog.text(title ? `确定加入【${title}】吗？` : '确定加入该赛区吗', '加入赛区', {
        confirmText: '加入',
        onConfirm: () => applyFor(communityId),
      });
    },
    cancelApply: () =>
      openQuestion(
        async () => zone.refusal ?? (zone.memberStatus === ZoneStanding.applied ? undefined : '该申请已处理'),
        (answer) =>
          KtCustomDialog.text('确定取消申请加入该赛区吗？', '取消申请', {
            onConfirm: () => void request(() => answer(withdraw)),
          }),
      ),
  };
}

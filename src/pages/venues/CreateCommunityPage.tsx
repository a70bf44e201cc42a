/*
 * Collects the data of a new venue and creates it. The form hands its data to `create`, which
 * checks the background, the picture and the consent before anything is sent. The request runs
 * through `useCreateVenue`, whose trial lives as long as the page, so a second attempt can find
 * the venue of the first. Success closes the page, while a failure opens a dialog and leaves the
 * form as it is.
 */
import { useRef, useState } from 'react';
import { makeOnce } from '../../api/call.ts';
import { HttpApi } from '../../api/http_api.ts';
import { KtWsApi } from '../../api/ws_api.ts';
import { CircleRole } from '../../common/enums.ts';
import { KtLocalStorage } from '../../common/store.ts';
import { fitText, newVenueLimits } from '../../common/text_limits.ts';
import { ValidatePatterns } from '../../common/validation.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { beginTrial } from '../../state/trial.ts';
import { ErrorCodeUtil } from '../../ui/dialogs/error_codes.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { checkAndToast } from '../../ui/forms/check_and_toast.ts';
import { KtCheckBox } from '../../ui/forms/KtCheckBox.tsx';
import { CircleForm } from '../shared/circles/CircleForm.tsx';
import { type EditDataModel, venueFields } from '../shared/circles/edit_data.ts';
import styles from './CreateCommunityPage.module.css';

export default function CreateCommunityPage() {
  const view = useView();
  const request = useUserRequest();
  const createVenue = useCreateVenue();
  const [isAgreed, setAgreed] = useState(false);
  // The function runs on the first render only, so a nickname that changes later doesn't touch the
  // title. Without a nickname the title starts empty.
  const [title] = useState(() => {
    const { mnick } = read(UserInfoProvider);
    return mnick ? fitText(newVenueLimits.title, mnick, '的赛馆') : '';
  });

  const create = (venue: EditDataModel) => {
    // The background is compared with null, so an id of 0 would count as chosen.
    const isReady = checkAndToast([
      [venue.backgroundId !== null, '请选择背景图'],
      ValidatePatterns.isNotEmpty(venue.image, '赛馆头像不能为空'),
      [isAgreed, '请阅读并同意《赛馆创建声明》'],
    ]);
    if (!isReady) return;
    void request(
      async () => {
        const id = await createVenue(venueFields(venue));
        KtToast.showToast('创建成功');
        // Creation can succeed without an id coming back. Then there is nothing to tag, and the
        // page closes all the same.
        if (id !== null) void KtLocalStorage.setCreateCommunityTag(id);
        view.entry.close();
      },
      { onError: ErrorCodeUtil.handleErrorWithDialog },
    );
  };
  return (
    <CircleForm isNew kind="赛馆" start={{ title }} pageTitle="创建赛馆" submitText="确认创建" onSubmit={create}>
      <div className={styles.consent}>
        <KtCheckBox value={isAgreed} onChanged={setAgreed} label="我已阅读《赛馆创建声明》" />
        <KtGestureDetector onTap={() => setAgreed(!isAgreed)}>
          <KtText fontSize="small" color="var(--text-soft)">
            我已阅读
          </KtText>
        </KtGestureDetector>
        <KtGestureDetector onTap={() => void KtRouter.goCreateCommunityAgreementPage()}>
          <KtText fontSize="small" color="var(--gold)">
            《赛馆创建声明》
          </KtText>
        </KtGestureDetector>
      </div>
    </CircleForm>
  );
}

/** Makes the venue once, though the answer may get lost. A newer one of the user's is this one, whatever it is called. */
function useCreateVenue() {
  // `beginTrial()` runs on every render, but the ref keeps its first result. All attempts from
  // this page have to share one trial, or a second attempt would know nothing of the first.
  const trial = useRef(beginTrial()).current;
  return (venue: Parameters<typeof HttpApi.createCommunity>[0]) =>
    makeOnce(trial, venue.title, {
      make: () => HttpApi.createCommunity(venue),
      // Only venues that the user created can be the one whose answer got lost. They all get the
      // title of the present attempt as their name, so a venue made as 鼓楼 is still recognised when
      // the user has changed the title to 玄武 before trying again.
      own: async () =>
        (await KtWsApi.getCommunityList(0, 999))
          .filter(({ role }) => role === CircleRole.creator)
          .map(({ _id }) => ({ id: _id ?? 0, name: venue.title })),
      // The second attempt may carry other data than the first, so the venue that was found is
      // brought to the present fields.
      change: (community_id) => HttpApi.editCommunity({ community_id, ...venue }),
    });
}

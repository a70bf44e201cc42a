/*
 * Shows the referees of a match and lets the user remove one or go on to the page that adds one.
 * The list comes from a polled request and is loaded again as soon as an event tells of a new
 * referee. Removing takes two steps: a tap opens a question, and only its confirmation sends the
 * request. The user's own row is recognised by the user id and gets no button.
 */
import { HttpApi } from '../../api/http_api.ts';
import { AddRefereeEvent } from '../../common/events.ts';
import type { RefereeInfoData } from '../../models/staff.ts';
import { useKtEvent } from '../../navigation/hooks.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { SearchIcon } from '../../ui/display/icons.tsx';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtToast } from '../../ui/feedback/KtToast.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { usePolled } from '../../ui/useLoaded.ts';
import { useMatch } from '../shared/matches/useMatch.ts';
import { TeammateAction, TeammateCard } from '../shared/people/TeammateCard.tsx';
import styles from './people.module.css';

/** Who runs the match. Nobody removes themselves. */
export default function JudgeManagementRefereeList({ extra: matchId }: { extra: number }) {
  useMatch(matchId);
  const request = useUserRequest();
  const { userId } = read(UserInfoProvider);
  const referees = usePolled(() => HttpApi.getMatchRefereeList(matchId), { isCalm: true });
  // Loads at once, so that a referee who was just added does not have to wait for the next poll.
  useKtEvent(AddRefereeEvent, () => void referees.load());

  // Two ids are in play: the entry's own `_id` names what to remove, while `user_id` only serves
  // to tell whose row it is.
  const remove = ({ _id: id, mname }: RefereeInfoData) => {
    // Without an id there is nothing to send, so the question isn't even asked.
    if (!id) return;
    // Doesn't touch the list: the row stays until a later load comes back without it. If the
    // removal throws, the toast is never reached.
    const send = async () => {
      await HttpApi.removeMatchReferee(matchId, id);
      KtToast.showToast('移除成功');
    };
    // Only wraps the request in a function; it starts when the dialog calls it. Calling it here
    // would remove the referee before the question is answered.
    const onConfirm = () => void request(send, { overlay: false });
    KtCustomDialog.text(`是否移除裁判员“${mname ?? '--'}”？`, '提示', { onConfirm });
  };
  // Until the first answer arrives there is no data, and the page shows the search bar over an
  // empty list. Missing names, numbers and ids appear as "--", so an incomplete entry still gets
  // its row.
  return (
    <KtScaffold appBar={<KtAppBar title="裁判员管理" />}>
      <div className={styles.page}>
        <KtGestureDetector className={styles.search} onTap={() => void KtRouter.goJudgeNewRefereePage(matchId)}>
          <SearchIcon size={14} color="var(--text-dim)" />
          <KtText fontSize={13} color="var(--text-off)">
            请选择对方ID或手机号码
          </KtText>
        </KtGestureDetector>
        <div className={styles.list}>
          {referees.data?.map((referee) => (
            <div key={referee._id}>
              <TeammateCard
                teammate={{
                  uid: referee.user_id ?? '--',
                  name: referee.mname ?? '--',
                  icon: referee.icon === null ? null : String(referee.icon),
                  phone: referee.tel ?? '--',
                }}
              >
                {(!userId || referee.user_id !== userId) && (
                  <TeammateAction text="移除" onTap={() => remove(referee)} />
                )}
              </TeammateCard>
            </div>
          ))}
        </div>
      </div>
    </KtScaffold>
  );
}

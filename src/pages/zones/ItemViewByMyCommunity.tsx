/*
 * Draws one venue of a zone with its number, members and matches, and lets the user remove it.
 * Sliding the row and tapping the icon both lead to the same removal. That goes through
 * openQuestion, which is given a check of whether removing still makes sense and the dialog that
 * asks for a yes.
 */
import type { ReactNode } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import type { CommunityListItemData } from '../../models/venues.ts';
import { UnionDetailsProvider } from '../../state/circles.ts';
import { read } from '../../state/holder.ts';
import { KtNoTitleDialog } from '../../ui/dialogs/KtNoTitleDialog.tsx';
import { openQuestion } from '../../ui/dialogs/openQuestion.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtSlidable } from '../../ui/display/KtSlidable.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useUserRequest } from '../../ui/feedback/request.ts';
import { lossOfAccess } from '../shared/circles/Access.tsx';
import styles from './ItemViewByMyCommunity.module.css';

/** A venue of the zone, which can be sent away. */
export function ItemViewByMyCommunity({ venue, unionId }: { venue: CommunityListItemData; unionId: number }) {
  const request = useUserRequest();
  const venueId = venue._id ?? 0;
  // Gives the reason why the question is out of date, or undefined if it still holds. Lost access
  // comes first, as it is read from state at hand, and the server is asked about membership only
  // if there is no such loss. A venue that is still a member gives undefined, one that has left
  // gives the message.
  const news = async () =>
    lossOfAccess(read(UnionDetailsProvider, unionId)) ??
    ((await HttpApi.isUnionMember(unionId, venueId)) ? undefined : '该赛馆已不在此赛区');
  // The request to remove the venue sits inside two functions, so drawing the dialog sends
  // nothing. It starts from the dialog's callback, where request surrounds the whole answer and
  // thus also sees its failures.
  const remove = () =>
    openQuestion(news, (answer) =>
      KtNoTitleDialog.show(
        `确定要将赛馆“${venue.title ?? '--'}”移出赛区吗？`,
        () => void request(() => answer(() => HttpApi.removeUnionMember(unionId, venueId))),
      ),
    );
  return (
    <div className={styles.row}>
      <KtSlidable onDelete={remove}>
        <div className={styles.venue}>
          <KtImage src={venue.image} avatarMode width={48} height={48} />
          <div className={styles.words}>
            <KtText fontWeight={500}>{venue.title ?? '--'}</KtText>
            <div className={styles.facts}>
              <Fact icon="icon_id_blue">{venue._id ?? 0}</Fact>
              <Fact icon="icon_people">{venue.member_count ?? 0}</Fact>
              <Fact icon="icon_game_handle">赛事: {venue.match_count ?? 0}</Fact>
            </div>
          </div>
          <KtGestureDetector className={styles.remove} label="删除" onTap={remove}>
            <img src="assets/images/main/scene_module/btn_delete_blue.png" alt="" width={18} height={18} />
          </KtGestureDetector>
        </div>
      </KtSlidable>
    </div>
  );
}

/**
 * Takes nodes and not a string, because the text and the number of the matches arrive as two
 * children. The icon is a bare file name: icon_people becomes icon_people.png in the scene_module
 * folder.
 */
const Fact = ({ icon, children }: { icon: string; children: ReactNode }) => (
  <span className={styles.fact}>
    <img src={`assets/images/main/scene_module/${icon}.png`} alt="" width={13.3} height={13.3} />
    <KtText fontSize="small" color="var(--text-dim)">
      {children}
    </KtText>
  </span>
);

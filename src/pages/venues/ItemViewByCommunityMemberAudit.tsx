/*
 * Shows one applicant and lets a manager admit or refuse them with a single tap. The decision goes
 * to the server first and then marks the application object as settled, and the row swaps its
 * buttons for the outcome. The mark sits on the object that the list passed in, so the list's own
 * check for waiting rows can read it. The home region is looked up only for verified applicants.
 */
import { type ReactNode, useReducer } from 'react';
import { HttpApi } from '../../api/http_api.ts';
import { RealAuth } from '../../common/enums.ts';
import { getAreaNameByCountryList } from '../../models/region.ts';
import type { CommunityMemberJoinApplicationListItemData } from '../../models/venues.ts';
import { KtRouter } from '../../navigation/router.ts';
import { IdIcon, PhoneIcon, PlaceIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { ReviewButtons } from '../shared/circles/ReviewButtons.tsx';
import { SettledButton } from '../shared/circles/SettledButton.tsx';
import styles from './ItemViewByCommunityMemberAudit.module.css';

/**
 * The server's record with a mark added on this side. An undefined mark means that the application
 * still waits.
 */
export type Application = CommunityMemberJoinApplicationListItemData & {
  /** It has been decided since it came. */
  isSettled?: boolean;
};

/** Somebody who asks to be let in. One tap decides. */
export function ItemViewByCommunityMemberAudit({ application }: { application: Application }) {
  const { community_id, user_id, mnick, micon, tel, real_auth, isSettled } = application;
  // Any other value, null included, counts as unverified.
  const isVerified = real_auth === RealAuth.proved;
  // React doesn't notice a field changed on `application`, so this counter forces the render. Its
  // value is never read.
  const [, redraw] = useReducer((count: number) => count + 1, 0);

  const decide = async (isAdmitted: boolean) => {
    if (application.id === null) return;
    // If another manager was faster, this throws and the mark below isn't set here. The row is
    // then settled by the list's merge, once a fresh answer no longer contains it.
    await HttpApi.reviewCommunityMemberJoinApplication(application, isAdmitted);
    application.isSettled = true;
    redraw();
  };
  // A settled row asks the server whether the person is a member now, since somebody else may have
  // decided, and differently from this user.
  return (
    <div className={styles.card}>
      <div className={styles.who}>
        <KtGestureDetector label={mnick ?? '--'} onTap={() => void KtRouter.goPersonRankDetailPage(user_id ?? 0)}>
          <KtImage src={micon} avatarMode width={60} height={60} />
        </KtGestureDetector>
        <div className={styles.words}>
          <div className={styles.name}>
            <KtText fontWeight={500}>{mnick ?? '--'}</KtText>
            <KtText fontSize="small" color={isVerified ? 'var(--gold)' : 'var(--text-off)'}>
              {isVerified ? '已认证' : '未认证'}
            </KtText>
          </div>
          <div className={styles.facts}>
            <Fact icon={<IdIcon size={13} />}>{user_id ?? 0}</Fact>
            <Fact icon={<PhoneIcon size={13} />}>{tel ?? '--'}</Fact>
            {isVerified && <Home {...application} />}
          </div>
        </div>
      </div>
      {isSettled ? (
        <SettledButton isIn={() => HttpApi.isCommunityMember(community_id ?? 0, user_id ?? 0)} />
      ) : (
        <ReviewButtons agreeText="同意" review={decide} />
      )}
    </div>
  );
}

/**
 * A component of its own, so that the lookup runs only when a verified applicant's row mounts it.
 */
function Home({ mcountry, mprovince }: Application) {
  // The key joins both codes into a string, so 1 and 2 give "1,2". Strings compare by value,
  // whereas a new array would differ on every render.
  const { data: name } = useLoaded(() => getAreaNameByCountryList(mcountry, mprovince), {
    key: String([mcountry, mprovince]),
  });
  // `||` shows the dashes for an empty name as well as for one that hasn't come yet.
  return <Fact icon={<PlaceIcon size={13} />}>{name || '--'}</Fact>;
}

const Fact = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <span className={styles.fact}>
    {icon}
    <span className={styles.text}>
      <KtText fontSize="small" color="var(--text-dim)">
        {children}
      </KtText>
    </span>
  </span>
);

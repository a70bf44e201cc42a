/*
 * Draws the membership card from the account holder: name, id and place above, experience below.
 * The level chooses background, text colours, icon and the frame of the avatar. Different parts of
 * the card lead to different pages: the name and the id line to the profile, the upper area and
 * the upgrade button to the levels, the progress row to the experience points. The place is looked
 * up by a small component of its own, which exists only for users whose name is proved.
 */
import type { ReactNode } from 'react';
import { RealAuth, VipLevel } from '../../common/enums.ts';
import { pick } from '../../common/language.ts';
import { getAreaNameByCountryList } from '../../models/region.ts';
import { KtRouter } from '../../navigation/router.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { useHolder } from '../../state/useHolder.ts';
import { KtChangeAvatarDialog } from '../../ui/dialogs/KtChangeAvatarDialog.tsx';
import { EditIcon, IdIcon, PlaceIcon, RankingIcon, VerifiedIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { useLoaded } from '../../ui/useLoaded.ts';
import { VipProgress, VipProgressNum } from '../shared/VipProgress.tsx';
import styles from './VipInfo.module.css';

/** Every level has a card of its own, and words that can be read on it. */
const colorsOf = (level: number) =>
  ({
    1: { nickname: '#161616', icon: '#161616', text: '#161616', vipName: '#161616' },
    2: { nickname: '#161616', icon: '#161616', text: '#161616', vipName: '#161616' },
    3: { nickname: '#e4c938', icon: '#808080', text: '#808080', vipName: '#e4c938' },
  })[level] ?? { nickname: 'var(--text)', icon: 'var(--text-off)', text: 'var(--text-dim)', vipName: '#e6e6e6' };

/** The user's own card: name, place, membership and the experience behind it. */
export function VipInfo() {
  const user = useHolder(UserInfoProvider);
  // No level counts as level 0.
  const level = user.vipLevel ?? 0;
  // Levels 1 to 3 have colours of their own. Another number, such as 0 or 4, finds no entry and
  // gets the fallback set, so a new level needs an entry only if its card needs other colours.
  const colors = colorsOf(level);
  const exp = user.vipExp ?? 0;
  // The bounds of the present level on the progress bar. With 100, 500 and an experience of 300,
  // the bar gets start 100, end 500 and current 300, and the figures beside it get 300 and 500. At
  // the highest level the words for "no limit" take the place of the 500 in the figures, while the
  // bar still gets the number.
  const [start, end] = [user.vipUpgradeExp ?? 0, user.vipUpgradeExpLimit ?? 0];
  // Shared by the upper area of the card and the upgrade button.
  const openLevels = () => void KtRouter.goVipIntroPage();
  // Shared by the name and the line with the id.
  const openProfile = () => void KtRouter.goBasicInfoPage();
  return (
    <section className={styles.card} style={{ backgroundImage: `url(${VipLevel.getVipBg(level)})` }}>
      <Avatar level={level} />
      <KtGestureDetector className={styles.top} onTap={openLevels}>
        <span className={styles.user}>
          <span className={styles.line}>
            <KtGestureDetector className={styles.name} onTap={openProfile}>
              <KtText color={colors.nickname} fontSize={16.67} fontWeight={600}>
                {user.mnick ?? '--'}
              </KtText>
              <EditIcon size={16.7} color={colors.icon} />
            </KtGestureDetector>
            <KtGestureDetector
              className={styles.ranking}
              label="战绩"
              onTap={() => void KtRouter.goPersonRankDetailPage(user.userId ?? 0)}
            >
              <RankingIcon size={21.67} color={colors.icon} />
            </KtGestureDetector>
          </span>
          <KtGestureDetector className={styles.identity} style={{ color: colors.icon }} onTap={openProfile}>
            <IdIcon size={14.33} />
            <Word color={colors.text}>{user.userId ?? 0}</Word>
            {user.realAuth === RealAuth.proved && (
              <>
                <PlaceIcon size={14.33} />
                <span className={styles.place}>
                  <Word color={colors.text}>
                    <AreaName key={`${user.mcountry} ${user.mprovince}`} {...user} />
                  </Word>
                </span>
                <VerifiedIcon size={14.33} />
                <Word color={colors.text}>已实名</Word>
              </>
            )}
          </KtGestureDetector>
        </span>
        <span className={styles.level}>
          <KtText color={colors.vipName} fontSize={16}>
            {VipLevel.getVipName(level)}
          </KtText>
          <img src={VipLevel.getVipIcon(level)} alt="" width={32.52} />
        </span>
      </KtGestureDetector>
      <KtGestureDetector className={styles.progress} onTap={() => void KtRouter.goVipMyExperiencePointsPage()}>
        <KtText color="#808080" fontSize="small">
          {start}
        </KtText>
        <VipProgress start={start} end={end} current={exp} />
        <VipProgressNum current={exp} total={level === VipLevel.highest ? '无上限' : end} />
        <KtGestureDetector className={styles.upgrade} onTap={openLevels}>
          <KtText color="#000" fontSize="small">
            会员升级
          </KtText>
        </KtGestureDetector>
      </KtGestureDetector>
    </section>
  );
}

/** It stands out of the card. */
function Avatar({ level }: { level: number }) {
  // Read from the holder here and not passed in, so the avatar follows a new picture by itself;
  // only the level comes from the card.
  const { micon } = useHolder(UserInfoProvider);
  // A picture laid over the avatar as its frame. Where a level has none, the image gets a plain
  // border of width 1 instead, so the two are not drawn together.
  const border = VipLevel.getVipAvatarBorder(level);
  return (
    <KtGestureDetector
      className={styles.avatar}
      label={pick('更换头像', '更換頭像', 'Change avatar')}
      onTap={() => KtChangeAvatarDialog.show()}
    >
      <KtImage src={micon} avatarMode width={80.33} height={80.33} borderWidth={border ? undefined : 1} />
      {border && <img src={border} alt="" />}
    </KtGestureDetector>
  );
}

/**
 * Gives the id, the place and the verified mark the same size; the colour depends on the level and
 * comes from the caller.
 */
const Word = ({ color, children }: { color: string; children: ReactNode }) => (
  <KtText color={color} fontSize={12.33}>
    {children}
  </KtText>
);

/**
 * Picked from the holder's type, so the props change along with the account's fields. The card
 * spreads the whole user into AreaName, which takes these two out of it.
 */
type Place = Pick<UserInfoProvider, 'mcountry' | 'mprovince'>;

/**
 * The card gives this component a key made of country and province. When either changes, React
 * mounts a new instance, which starts a fresh lookup and does not go on showing the former place.
 */
function AreaName({ mcountry, mprovince }: Place) {
  // The arrow function is needed to hand the two codes to the lookup.
  const { data } = useLoaded(() => getAreaNameByCountryList(mcountry, mprovince));
  // Dashes stand in while the name is being looked up and when none is found.
  return data ?? '--';
}

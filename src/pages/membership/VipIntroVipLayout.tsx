/*
 * Draws the card of one level, with its name, how the user stands to it, and a progress bar. All
 * cards read the same holder, so they differ only by their level and its bounds. The card as a
 * whole leads to the ways to gain experience, and the progress row to the user's own points.
 */
import { VipLevel } from '../../common/enums.ts';
import { KtRouter } from '../../navigation/router.ts';
import { useHolder } from '../../state/useHolder.ts';
import { VipInfoProvider } from '../../state/vip.ts';
import { ForwardIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { VipProgress, VipProgressNum } from '../shared/VipProgress.tsx';
import styles from './VipIntroVipLayout.module.css';
import { VipValidity } from './VipValidity.tsx';

/**
 * Indexed by level, one colour for each from 0 to 3; a further level needs an entry here too.
 */
const nameColors = ['var(--text-soft)', '#161616', '#161616', '#e4c938'];

/** The card of one level: where the user stands against it, and how far the next one is. */
export function VipIntroVipLayout({ level }: { level: number }) {
  const vip = useHolder(VipInfoProvider);
  // Before anything is known both are 0, as for somebody without membership. Meanwhile the card
  // carries the `unknown` style, since `isKnown` is still false.
  const [own, exp] = [vip.vipLevel ?? 0, vip.vipExp ?? 0];
  // The bounds belong to the level of the card, while the experience is the user's, so the same
  // `exp` is set against different bounds on each card.
  const { upgradeExp, upgradeExpLimit } = vip.levelOf(level);
  const color = level === VipLevel.highest ? 'var(--text-dim)' : '#4d4d4d';
  const gainExperience = () => void KtRouter.goVipGainExperiencePointsPage();
  // Exactly one of the three notes on the standing fits. With an own level of 2, card 1 says it is
  // surpassed, card 2 shows the validity, and card 3 says it isn't reached. The highest level has
  // no next one, so its total reads 无上限 instead of a number.
  return (
    <KtGestureDetector
      className={`${styles.card} ${vip.isKnown ? '' : styles.unknown}`}
      style={{ backgroundImage: `url(${VipLevel.getVipIntroVipBg(level)})` }}
      onTap={gainExperience}
    >
      <span className={styles.level}>
        <span className={styles.words}>
          <span className={styles.name}>
            <KtText color={nameColors[level]} fontSize={20} fontWeight={700}>
              {VipLevel.getVipName(level)}
            </KtText>
            <img src={VipLevel.getVipIcon(level)} alt="" />
          </span>
          {VipLevel.isVip(level) && (
            <span className={styles.validity} style={{ color }}>
              {level < own && <KtText {...{ color }}>你已经超过当前等级</KtText>}
              {level === own && <VipValidity {...{ color }} />}
              {level > own && <KtText {...{ color }}>未达到等级</KtText>}
              <ForwardIcon size={13} />
            </span>
          )}
        </span>
        <img className={styles.logo} src={VipLevel.getVipIntroVipLogo(level)} alt="" />
      </span>
      <KtGestureDetector className={styles.progress} onTap={() => void KtRouter.goVipMyExperiencePointsPage()}>
        <KtText color="var(--text-dim)" fontSize="small">
          {upgradeExp}
        </KtText>
        <VipProgress start={upgradeExp} end={upgradeExpLimit} current={exp} />
        <VipProgressNum current={exp} total={level === VipLevel.highest ? '无上限' : upgradeExpLimit} />
        <KtGestureDetector className={styles.gain} onTap={gainExperience}>
          <KtText color="#000" fontSize="small" fontWeight={500}>
            获取经验值
          </KtText>
        </KtGestureDetector>
      </KtGestureDetector>
    </KtGestureDetector>
  );
}

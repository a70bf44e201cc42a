/*
 * Shows a dialog with the picture and name of the user's level above a text on how long it holds.
 * The level and the days left come from one holder through a hook, so an open dialog follows their
 * changes. The frame's own buttons are switched off, and the single button below closes the entry.
 */
import { VipLevel } from '../../common/enums.ts';
import { useView } from '../../navigation/hooks.ts';
import { stack } from '../../navigation/stack.ts';
import { useHolder } from '../../state/useHolder.ts';
import { VipInfoProvider } from '../../state/vip.ts';
import { KtButton } from '../display/KtButton.tsx';
import { KtText } from '../display/KtText.tsx';
import { KtDialog } from './KtDialog.tsx';
import styles from './KtVipDeadlineDialog.module.css';

/** How long the user's level still holds, and by which rule. */
export const KtVipDeadlineDialog = {
  show(): void {
    stack.push({ kind: 'dialog', content: <VipDeadline /> });
  },
};

/**
 * Levels 2 and 3 have their own colours. Another level, or none, which is looked up as 0, falls
 * back to grey.
 */
const nameColors: Record<number, string | undefined> = { 2: 'var(--gold)', 3: '#e0b431' };
/**
 * Starts with a comma because it is joined to the term: 5 days left give '剩余 5 天到期，经验值的…'.
 */
const rule =
  '，经验值的有效期按 1 个月的周期核算，若用户有效期内累计的经验值未达到当前等级经验值，直接降级至有效期内累计的经验值所对应的等级。';

/** Behind the picture, whose lower part goes over into the words below. */
const fading = 'linear-gradient(transparent 50%, var(--card) 50%)';

function VipDeadline() {
  const { entry } = useView();
  // Unless the level is without end, missing days are shown as -1.
  const { vipLevel, isInfinite, leftDays } = useHolder(VipInfoProvider);
  const picture = VipLevel.getVipDeadlineDialogBg(vipLevel);
  return (
    <KtDialog
      label={VipLevel.getVipName(vipLevel)}
      backgroundColor="transparent"
      margin="0 13.33px"
      padding={0}
      showCancelButton={false}
      showConfirmButton={false}
    >
      <div className={styles.level} style={{ backgroundImage: `url(${picture}), ${fading}` }}>
        <KtText color={nameColors[vipLevel ?? 0] ?? '#b4b4b4'} fontSize={26.67} fontWeight={600} lineHeight={1}>
          {VipLevel.getVipName(vipLevel)}
        </KtText>
      </div>
      <div className={styles.body}>
        <KtText color="var(--text-soft)" fontSize="text" fontWeight={300} maxLines={100} padding="5px 12px">
          {(isInfinite ? '无限期' : `剩余 ${leftDays ?? -1} 天到期`) + rule}
        </KtText>
        <KtButton text="我知道了" width={166.67} height={33.33} onTap={() => entry.close()} />
      </div>
    </KtDialog>
  );
}

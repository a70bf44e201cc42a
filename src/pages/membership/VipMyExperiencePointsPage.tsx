/*
 * Sums up where the user stands in points and level, and lists below it the records those points
 * come from. The two halves have separate sources: the summary reads the shared VipInfoProvider
 * holder, which the polling in useVipInfo keeps fresh, while the list queries its records itself.
 * They meet in the list's onRefresh, which asks for the membership again as well.
 */
import { HttpApi } from '../../api/http_api.ts';
import { isYes, VipLevel } from '../../common/enums.ts';
import { RefreshVipExperienceEvent } from '../../common/events.ts';
import { KtTimeUtil } from '../../common/time.ts';
import type { VipExpRecordListItemData } from '../../models/vip.ts';
import { useHolder } from '../../state/useHolder.ts';
import { VipInfoProvider } from '../../state/vip.ts';
import { KtVipDeadlineDialog } from '../../ui/dialogs/KtVipDeadlineDialog.tsx';
import { HelpIcon } from '../../ui/display/icons.tsx';
import { KtFigures } from '../../ui/display/KtFigures.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtListView } from '../../ui/display/KtListView.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { VipProgress } from '../shared/VipProgress.tsx';
import { MembershipPage } from './MembershipPage.tsx';
import { useVipInfo } from './useVipInfo.ts';
import styles from './VipMyExperiencePointsPage.module.css';
import { VipValidity } from './VipValidity.tsx';

/** What the user's level rests on: the experience gained, and until when each part of it counts. */
export default function VipMyExperiencePointsPage() {
  // Only load is taken here, because the data reach Standing through the holder. Without passing
  // it to onRefresh, refreshing the list would leave the points above it as they were until the
  // next poll.
  const { load } = useVipInfo();
  return (
    <MembershipPage title="我的经验值">
      <div className={styles.page}>
        <Standing />
        <KtListView
          query={HttpApi.getVipExpRecordList}
          follows={RefreshVipExperienceEvent}
          onRefresh={() => void load()}
          itemBuilder={(record, index, isLast) => (
            <ItemViewByVipExpRecordList record={record} isFirst={index === 0} isLast={isLast} />
          )}
        />
      </div>
    </MembershipPage>
  );
}

function Standing() {
  const vip = useHolder(VipInfoProvider);
  // A missing level or total counts as 0, so the lookups below get a number even before the first
  // answer.
  const [level, exp] = [vip.vipLevel ?? 0, vip.vipExp ?? 0];
  // The bounds of the current level are the two ends of the bar. With level 2 going from 2000 to
  // 6000, 2600 points lie 600 into a span of 4000. This runs while nothing is known too, so
  // levelOf has to return an object even then.
  const { upgradeExp, upgradeExpLimit } = vip.levelOf(level);
  // The highest level has no next one, so the right end says that there is no limit instead of
  // naming level + 1.
  const isHighest = level === VipLevel.highest;
  // The block is hidden, not left out: it keeps its height, so the list below doesn't jump, and
  // the zeros standing in for missing values aren't seen.
  return (
    <div className={styles.standing} style={{ visibility: vip.isKnown ? undefined : 'hidden' }}>
      <div className={styles.row}>
        <img src={VipLevel.getVipIcon(level)} alt="" height={16} />
        <KtText color="var(--text)" fontSize="title" fontWeight={700}>
          {VipLevel.getVipName(level)}
        </KtText>
        {VipLevel.isVip(level) && (
          <KtGestureDetector className={styles.validity} onTap={() => KtVipDeadlineDialog.show()}>
            <VipValidity color="var(--text-soft)" />
            <HelpIcon size={14} />
          </KtGestureDetector>
        )}
      </div>
      <div className={styles.exp}>
        <KtFigures fontSize={40}>{exp}</KtFigures>
        <KtText color="var(--text-soft)" fontSize="text">
          经验值
        </KtText>
      </div>
      <VipProgress start={upgradeExp} end={upgradeExpLimit} current={exp} trackColor="#333" />
      <div className={styles.ends}>
        <KtText color="var(--text-dim)" fontSize="small">
          {upgradeExp}
        </KtText>
        <KtText color="var(--text-dim)" fontSize="small">
          {isHighest ? '无上限' : `${VipLevel.getVipName(level + 1)} ${upgradeExpLimit}`}
        </KtText>
      </div>
      <div className={styles.ends}>
        <KtText color="var(--text-soft)" fontSize={13}>
          本月新获：{vip.monthNewExp ?? 0}
        </KtText>
        <KtText color="var(--text-soft)" fontSize={13}>
          本月过期：<span className={styles.expiring}>{vip.monthExpireExp ?? 0}</span>
        </KtText>
      </div>
    </div>
  );
}

/**
 * The two flags only choose the classes for the ends of the card. A single record is both first
 * and last.
 */
type Row = { record: VipExpRecordListItemData; isFirst: boolean; isLast: boolean };

/** The rows make up one card. */
function ItemViewByVipExpRecordList({ record, isFirst, isLast }: Row) {
  // An expired record gets one colour for all its texts. Otherwise this is undefined, and each ??
  // below falls back on its own colour: soft, dim or gold.
  const expired = isYes(record.is_expire) ? 'var(--text-off)' : undefined;
  return (
    <div className={`${styles.record} ${isFirst ? styles.first : ''} ${isLast ? styles.last : ''}`}>
      <div className={styles.words}>
        <KtText color={expired ?? 'var(--text-soft)'} fontSize="text">
          {record.title ?? '--'}
        </KtText>
        <KtText color={expired ?? 'var(--text-dim)'} fontSize={11} maxLines={2}>
          有效期：{KtTimeUtil.timeFormat(record.expire_time ?? 0)}
        </KtText>
      </div>
      <KtFigures color={expired ?? 'var(--gold)'} fontSize={20}>
        +{record.exp ?? 0}
      </KtFigures>
    </div>
  );
}

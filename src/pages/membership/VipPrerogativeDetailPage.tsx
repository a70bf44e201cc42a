/*
 * Shows the prerogative that the route hands over as extra, so this component asks the server for
 * nothing itself. The level descriptions are filtered first, and the table with its heading
 * appears only if a row is left. The row of the user's own level stands out in gold.
 */
import { useState } from 'react';
import { VipLevel } from '../../common/enums.ts';
import type { Extra } from '../../navigation/routes.ts';
import { UserInfoProvider } from '../../state/account.ts';
import { read } from '../../state/holder.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtTitle } from '../../ui/display/KtTitle.tsx';
import { MembershipPage } from './MembershipPage.tsx';
import styles from './VipPrerogativeDetailPage.module.css';

/** One prerogative, and what it gives at each level. */
export default function VipPrerogativeDetailPage({ extra: item }: { extra: Extra<'/vip-prerogative-detail-page'> }) {
  // The function given to useState runs once, so the marked row stays the same while the page is
  // open, even if the account's level changes meanwhile. A missing level counts as 0.
  const [ownLevel] = useState(() => read(UserInfoProvider).vipLevel ?? 0);
  // Level 0 is let in by a test of its own, beside what isVip accepts. Any other level gets no
  // row, so no name or icon is looked up for it.
  const rows = item.levelDescList.filter(({ level }) => level === 0 || VipLevel.isVip(level));
  return (
    <MembershipPage title="权益详情">
      <div className={styles.page}>
        <KtTitle title={item.title ?? '--'} />
        <div className={styles.item}>
          <KtImage src={item.icon} width={40} height={40} borderRadius={8} />
          <div className={styles.words}>
            <KtText color="var(--text)">{item.title ?? '--'}</KtText>
            <KtText color="var(--text-dim)" fontSize="small" maxLines={20}>
              {item.desc ?? '--'}
            </KtText>
          </div>
        </div>
        {rows.length > 0 && (
          <>
            <KtTitle title="等级要求" />
            <div className={styles.levels}>
              <div className={styles.level}>
                {['等级', '对应权益'].map((title) => (
                  <KtText key={title} color="var(--text-dim)" fontSize="small">
                    {title}
                  </KtText>
                ))}
              </div>
              {rows.map(({ level, desc }, i) => {
                // With an own level of 2, the row of level 2 turns gold and those of 0 and 1 keep
                // their normal colours. If the own level isn't in the list, no row is marked.
                const isOwn = level === ownLevel;
                return (
                  // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change
                  <div key={i} className={`${styles.level} ${isOwn ? styles.own : ''}`}>
                    <span className={styles.name}>
                      <img src={VipLevel.getVipIcon(level)} alt="" />
                      <KtText color={isOwn ? 'var(--gold)' : 'var(--text-dim)'} fontSize={13}>
                        {VipLevel.getVipName(level)}
                      </KtText>
                    </span>
                    <KtText color={isOwn ? 'var(--gold)' : 'var(--text)'} fontSize={13} maxLines={5}>
                      {desc ?? '--'}
                    </KtText>
                  </div>
                );
              })}
            </div>
          </>
        )}
      </div>
    </MembershipPage>
  );
}

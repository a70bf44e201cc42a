/*
 * Shows one award as a row: its rank range on the left, then a picture, name and count for each
 * reward, then whatever the caller passes as children. It keeps no state and changes nothing, so
 * the settings form can put its delete button in as a child. Without reward data the middle stays
 * empty, and a null count leaves out the "x" text.
 */
import type { ReactNode } from 'react';
import type { MatchAwardData } from '../../models/match_rules.ts';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtRichText, KtText } from '../../ui/display/KtText.tsx';
import styles from './AwardRow.module.css';

/** Which ranks win what. Children stand at the right end. */
export function AwardRow({ award, children }: { award: MatchAwardData; children?: ReactNode }) {
  const { rank_from, rank_to, reward_data } = award;
  // Ranks 3 and 3 read as 3, ranks 4 and 8 as 4 - 8.
  const ranks = rank_from === rank_to ? rank_from : `${rank_from} - ${rank_to}`;
  return (
    <div className={styles.award}>
      <KtRichText
        className={styles.ranks}
        color="var(--text-dim)"
        fontSize={13.33}
        spans={[{ text: '第' }, { text: ` ${ranks} `, color: 'var(--text)' }, { text: '名' }]}
      />
      <div className={styles.rewards}>
        {reward_data?.map(({ image, name, num }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
          <div key={place} className={styles.reward}>
            {image && <KtImage src={image} width={26.67} height={26.67} borderRadius={3.67} />}
            <KtText color="var(--text-dim)" fontSize={13.33}>
              {name}
            </KtText>
            {num !== null && (
              <KtText color="var(--text-soft)" fontSize={13.33}>
                x{num}
              </KtText>
            )}
          </div>
        ))}
      </div>
      {children}
    </div>
  );
}

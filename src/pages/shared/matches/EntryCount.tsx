import type { MatchDetailsProvider } from '../../../state/match.ts';
import { PeopleIcon } from '../../../ui/display/icons.tsx';
import { KtText } from '../../../ui/display/KtText.tsx';
import styles from './EntryCount.module.css';

/** How many teams have signed up for the match, and how many may. */
export const EntryCount = ({ match: { entryCount, maxEntryLimit } }: { match: MatchDetailsProvider }) => (
  <div className={styles.line}>
    <PeopleIcon size={14} color="#63758c" />
    <KtText color="var(--text-soft)" fontSize="small">
      已报名：{entryCount ?? 0}队{maxEntryLimit ? `/${maxEntryLimit}队` : '/无上限'}
    </KtText>
  </div>
);

/*
 * Gives the column titles of a list one look, and indents the title above the members by what
 * precedes their names. MembersTitle reads the match by itself, so callers pass nothing but the
 * text.
 */
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { KtText } from '../../ui/display/KtText.tsx';
import styles from './tabs.module.css';

export const ListTitle = ({ children, className }: { children?: string; className?: string }) => (
  <KtText className={className} color="var(--text-off)" fontSize="small">
    {children}
  </KtText>
);

/** Stands above the names, which pictures and perhaps rooms go before. */
export const MembersTitle = ({ children }: { children: string }) => (
  <ListTitle className={read(MatchDetailsProvider).isFourPersonTeamMatch ? styles.besideRooms : styles.besidePictures}>
    {children}
  </ListTitle>
);

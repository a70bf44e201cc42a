import type { MatchDetailsProvider } from '../../state/match.ts';
import { ListTitle } from '../shared/ranks/ListTitle.tsx';
import styles from './tabs.module.css';

/** Stands above the names, which pictures and perhaps rooms go before. */
export const MembersTitle = ({ match, children }: { match: MatchDetailsProvider; children: string }) => (
  <ListTitle className={match.isFourPersonTeamMatch ? styles.besideRooms : styles.besidePictures}>{children}</ListTitle>
);

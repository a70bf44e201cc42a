import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';
import { ListTitle } from '../shared/ListTitle.tsx';
import styles from './tabs.module.css';

/** Stands above the names, which pictures and perhaps rooms go before. */
export const MembersTitle = ({ children }: { children: string }) => (
  <ListTitle className={read(MatchDetailsProvider).isFourPersonTeamMatch ? styles.besideRooms : styles.besidePictures}>
    {children}
  </ListTitle>
);

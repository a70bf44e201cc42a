import type { ReactNode } from 'react';
import { KtText } from '../../../ui/display/KtText.tsx';
import { PlayerName } from './PlayerName.tsx';
import styles from './TeamMembers.module.css';

type Player = { icon: string | null; name: string | null };

type Options = {
  members: Player[] | null;
  /** Of a team of four, two play in the open room and two in the closed one. */
  hasRooms: boolean;
};

/** Who plays together, one below the other. */
export function TeamMembers({ members, hasRooms }: Options) {
  const places = members ?? [];
  const show = (place: number) => (
    <PlayerName key={place} icon={places[place]?.icon} name={places[place]?.name} borderColor="#d6c56d" />
  );
  if (!hasRooms) return <div className={styles.pair}>{places.map((_, place) => show(place))}</div>;
  return (
    <div className={styles.rooms}>
      <Room name="开室">{[0, 1].map(show)}</Room>
      <Room name="闭室">{[2, 3].map(show)}</Room>
    </div>
  );
}

const Room = ({ name, children }: { name: string; children: ReactNode }) => (
  <div className={styles.room}>
    <KtText color="var(--text-off)" fontSize="tiny">
      {name}
    </KtText>
    <div className={styles.pair}>{children}</div>
  </div>
);

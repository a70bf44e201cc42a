/*
 * Draws the places of a team on the sign-up form, with a card for each member and a button to add
 * one where a place is free. It holds no state: the seats come from the caller, and a teammate
 * chosen in the dialog goes back through onSelected with the number of the seat. A team of four is
 * shown in two rooms, and any other match gets seats 0 and 1.
 */
import type { SingUpTeammateInfo } from '../../models/signup.ts';
import type { MatchDetailsProvider } from '../../state/match.ts';
import { AddIcon } from '../../ui/display/icons.tsx';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { TeammateAction, TeammateCard } from '../shared/people/TeammateCard.tsx';
import { KtAddTeammateDialog } from './KtAddTeammateDialog.tsx';
import styles from './TeamSignUpInfo.module.css';

/** The captain comes first. In a team of four, two play in the open room and two in the closed one. */
export type Seats = (SingUpTeammateInfo | null)[];

/**
 * The caller owns the seats and has to store what onSelected reports, or the place stays as it
 * was.
 */
type Options = {
  match: MatchDetailsProvider;
  seats: Seats;
  onSelected: (seat: number, teammate: SingUpTeammateInfo) => void;
};

/** Who is in the team, and places for those who are still missing. */
export function TeamSignUpInfo({ match, seats, onSelected }: Options) {
  // The number is both the index in `seats` and the React key. A list that is too short does no
  // harm, since an undefined entry counts as a free place just as null does.
  const seat = (number: number) => {
    const member = seats[number];
    // Serves free places and "换队友" alike, so choosing anew replaces whoever sits there.
    const add = () => KtAddTeammateDialog.show({ match, onSelected: (chosen) => onSelected(number, chosen) });
    if (!member)
      return (
        <KtGestureDetector key={number} className={styles.empty} onTap={add}>
          <AddIcon size={16} />
          <KtText fontSize="text" color="var(--gold)">
            添加参赛同伴
          </KtText>
        </KtGestureDetector>
      );
    // The captain gets no button to be exchanged.
    return (
      <TeammateCard key={number} teammate={member}>
        {!member.isCaptain && <TeammateAction text="换队友" onTap={add} />}
      </TeammateCard>
    );
  };
  // `map` hands over the value first, so [2, 3] draws seats 2 and 3 and not positions 0 and 1.
  if (!match.isFourPersonTeamMatch) return <div className={styles.seats}>{[0, 1].map(seat)}</div>;
  return (
    <div className={styles.rooms}>
      <div className={styles.seats}>
        <RoomName>开室</RoomName>
        {[0, 1].map(seat)}
      </div>
      <div className={styles.seats}>
        <RoomName>闭室</RoomName>
        {[2, 3].map(seat)}
      </div>
    </div>
  );
}

const RoomName = ({ children }: { children: string }) => (
  <KtText fontSize="small" color="#7d8fa3">
    {children}
  </KtText>
);

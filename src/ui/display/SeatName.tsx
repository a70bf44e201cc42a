import { type Code, DirectionType } from '../../common/enums.ts';
import styles from './SeatName.module.css';

type Options = { seat: Code; gameType: Code; children?: string };

/** A seat as the signs in the hall name it. Where a match has two rooms, its player sees first which one to go to. */
export function SeatName({ seat, gameType, children = DirectionType.getSeatName(seat, gameType) }: Options) {
  const room = DirectionType.getRoomName(seat, gameType);
  if (!room) return children;
  const picture = DirectionType.isOpenRoom(seat) ? 'open_room' : 'close_room';
  return (
    <>
      <img src={`assets/images/common/${picture}.png`} alt={room} className={styles.room} />
      {children}
    </>
  );
}

/*
 * Lets a referee put the four players of a deal into another finishing order and hands the result
 * back as one string of user ids. The dialog takes the round and deal for its title and passes the
 * rest to its content. There each player has a row of radios, one for each place, and a tap builds
 * a new order from the current one. The caller gets the dialog's entry, because closing it is left
 * to the caller.
 */
import { useState } from 'react';
import { choosePlace, placeNames } from '../../cards/places.ts';
import { DirectionType } from '../../common/enums.ts';
import { roundNumber } from '../../common/format.ts';
import type { TablePlayer } from '../../models/live_tables.ts';
import type { Entry } from '../../navigation/stack.ts';
import { KtCustomDialog } from '../../ui/dialogs/KtCustomDialog.tsx';
import { KtButton } from '../../ui/display/KtButton.tsx';
import { KtImage } from '../../ui/display/KtImage.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { KtPopup } from '../../ui/feedback/KtPopup.tsx';
import { SeatBadge } from '../shared/matches/SeatBadge.tsx';
import { CustomRadio, RadioMark } from './CustomRadio.tsx';
import styles from './ModifyGradesDialog.module.css';

type Options = {
  /** Both count from 0. */
  round: number;
  /**
   * The title adds 1, so game 2 reads "第 3 副".
   */
  game: number;
  /** All four, in the order that counts now. */
  players: TablePlayer[];
  /** Gets the user ids in their new order, with commas between. The dialog stays until its caller closes it. */
  onConfirm: (finishUid: string) => void;
};

/** Who went out when, in a deal that is over. */
export const ModifyGradesDialog = {
  show: ({ round, game, ...options }: Options): Entry =>
    KtCustomDialog.show({
      title: `第 ${roundNumber(round + 1)} 轮 第 ${game + 1} 副修改成绩`,
      content: <Grades {...options} />,
    }),
};

function Grades({ players, onConfirm }: Pick<Options, 'players' | 'onConfirm'>) {
  // Starts as the given order and changes with each tap. The rows are drawn from players instead,
  // so they keep their positions while the checked places move. A row finds its place with
  // order.indexOf(player), which compares by identity: the order must hold the same player
  // objects, not copies, or the index is -1 and no place is checked.
  const [order, setOrder] = useState(players);
  return (
    <div className={styles.content}>
      <div className={styles.panel}>
        {players.map((player) => (
          <div key={player.uid} role="radiogroup" aria-label={player.name ?? ''} className={styles.row}>
            <Player {...player} />
            {placeNames.map((name, place) => (
              <CustomRadio
                key={name}
                value={place}
                groupValue={order.indexOf(player)}
                onChanged={() => setOrder(choosePlace(order, player, place))}
                className={styles.place}
              >
                <RadioMark />
                <KtText fontSize={11}>{name}</KtText>
              </CustomRadio>
            ))}
          </div>
        ))}
      </div>
      <KtButton
        text="修改成绩"
        width={167.67}
        height={33.33}
        textSize={15}
        onTap={() => onConfirm(order.map(({ uid }) => uid ?? '').join(','))}
      />
    </div>
  );
}

/**
 * The popup with the full name is off for names of up to six characters. Spreading the string
 * counts code points, so a character stored as a surrogate pair counts once, where length would
 * give 2.
 */
const Player = ({ icon, name, sid_real }: TablePlayer) => (
  <div className={styles.player}>
    <KtImage src={icon} avatarMode width={30} height={30} />
    <SeatBadge side={DirectionType.getSeatSide(sid_real)} className={styles.seat} />
    {KtPopup.text(
      <KtText className={styles.name} fontSize="tiny" color="var(--text-dim)" textAlign="center" maxLines={2}>
        {name}
      </KtText>,
      name ?? '',
      { disable: [...(name ?? '')].length <= 6 },
    )}
  </div>
);

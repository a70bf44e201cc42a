/*
 * Draws one player of a result sheet: the head, a crown for the leader, and the real name or the
 * nick. The player is looked up in the seat map by uid on each drawing.
 */
import { KtName } from '../../ui/display/KtText.tsx';
import type { GameModel } from '../model/game_model.ts';
import styles from './CompetitionPlayer.module.css';
import { HeadPicture } from './HeadPicture.tsx';

type Options = { model: GameModel; uid: number; isLeader?: boolean; isOneLine?: boolean };

/** Who has left the table keeps the row, without a name. */
export function CompetitionPlayer({ model, uid, isLeader, isOneLine }: Options) {
  // Without a seat the player is undefined; icon '1' and a blank then fill the row.
  const player = model.mSeatMap.get(model.getSidByUid(uid))?.player;
  return (
    <div className={styles.player}>
      <div className={styles.head}>
        <HeadPicture icon={player?.icon ?? '1'} size={22} />
        {isLeader && <img src="assets/images/gameGd/share/crown.png" alt="" className={styles.crown} />}
      </div>
      <KtName fontSize={10.5} textAlign="left" isOneLine={isOneLine}>
        {player ? (model.isShowRealName && player.name) || player.nick : ' '}
      </KtName>
    </div>
  );
}

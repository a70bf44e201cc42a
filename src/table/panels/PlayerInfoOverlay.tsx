/*
 * Opens a card about one player next to their seat, with name, id, honours and two rows of
 * figures. The figures come ready in `data`; the game model only decides where the card lies and
 * whether an administrator sees the button that makes the player stand up. Both depend on whether
 * the table is still waiting. A tap beside the card and the cross take the same way out.
 */
import type { CSSProperties } from 'react';
import { TableState } from '../../common/enums.ts';
import { HonorType } from '../../common/honors.ts';
import type { UserHonorRankData } from '../../models/users.ts';
import { KtGestureDetector } from '../../ui/display/KtGestureDetector.tsx';
import { KtName, KtText } from '../../ui/display/KtText.tsx';
import type { GdGame } from '../game/gd_game.tsx';
import { HeadPicture } from './HeadPicture.tsx';
import { CloseMark } from './NoticeFrame.tsx';
import { OverlayManager } from './OverlayManager.tsx';
import styles from './PlayerInfoOverlay.module.css';
import { PopUp } from './PopUp.tsx';

type Options = { game: GdGame; data: UserHonorRankData; sid: number; name: string };

/** Who somebody at the table is, beside their seat. An administrator can make them stand up before the first deal. */
export function PlayerInfoOverlay({ game, data, sid, name }: Options) {
  const { gameModel } = game;
  // Used twice: for the button, which administrators see only now, and for the position, as the
  // middle of the table is free until play begins.
  const isWaiting = gameModel.mGameState === TableState.waiting;
  const { uid, icon, rank, points, champion, reward, win_rate, first_rate } = data;
  // Only takes the panel off the screen. The stand-up button doesn't call it, so the card isn't
  // closed from here after that tap.
  const close = () => OverlayManager.removeOverlay('playerInfoOverlay');
  return (
    <PopUp
      label={name}
      onClose={close}
      className={styles.card}
      style={placeBeside(gameModel.getLocalIdxFromServerIdx(sid), isWaiting)}
    >
      <header>
        <HeadPicture icon={icon} size={51} />
        <div className={styles.names}>
          <KtName fontSize={14} fontWeight={700}>
            {name}
          </KtName>
          <div className={styles.id}>
            <img src="assets/images/gameGd/common/id.png" alt="ID" />
            <KtText fontSize={11} color="var(--text-dim)">
              {uid}
            </KtText>
            {gameModel.isAdmin && isWaiting && (
              <KtGestureDetector className={styles.standUp} onTap={() => game.sendForcedStand(uid ?? 0)}>
                <img src="assets/images/gameGd/common/stand_up.png" alt="" />
                <KtText fontSize={11}>强制站起</KtText>
              </KtGestureDetector>
            )}
          </div>
        </div>
      </header>
      <Badges honors={data.honor_list ?? []} />
      <div className={styles.row}>
        <Item label="积分排名" value={rank || '未上榜'} color={rank ? 'var(--gold)' : 'var(--text-dim)'} />
        <Item label="冠军次数" value={champion} />
        <Item label="奖圈次数" value={reward} />
      </div>
      <hr />
      <div className={styles.row}>
        <Item label="积分" value={points} always />
        <Item label="总胜率" value={win_rate || '0%'} />
        <Item label="头游率" value={first_rate || '0%'} />
      </div>
      <CloseMark onTap={close} />
    </PopUp>
  );
}

/** Each honour once; the first five have room. */
function Badges({ honors }: { honors: NonNullable<UserHonorRankData['honor_list']> }) {
  // Honours with status 0 are dropped before the ids go into the set, which keeps the order of
  // first appearance. Ids 4, 4, 7 become 4, 7, and the cut to five comes after that, so repeats
  // take no room.
  const ids = new Set(honors.filter(({ status }) => status !== 0).map(({ honor_id }) => honor_id));
  return (
    <div className={styles.badges}>
      {[...ids].slice(0, 5).map((id) => (
        <span key={id}>
          <img src={HonorType.getIcon(id, 1)} alt={HonorType.getName(id)} />
        </span>
      ))}
    </div>
  );
}

/** Without a value, what a player has not reached yet keeps its place and says nothing. */
const Item = ({
  label,
  value,
  color,
  always,
}: {
  label: string;
  /**
   * 0, null and an empty string all count as no value. A player with 0 championships gets an empty
   * cell without its label, while the rates pass `'0%'` and so stay visible.
   */
  value: string | number | null;
  color?: string;
  /**
   * Shows the item even without a value: null then reads 0. The points use it, since 0 points is
   * worth saying.
   */
  always?: boolean;
}) => (
  <div className={styles.item}>
    {(value || always) && (
      <>
        <KtText fontSize={12.67} fontWeight={700} color={color}>
          {value ?? 0}
        </KtText>
        <KtText fontSize={10} color="var(--text-dim)">
          {label}
        </KtText>
      </>
    )}
  </div>
);

/** By the local seat: in the way of nothing that matters during a deal, in the middle before it. */
function placeBeside(localSeat: number, isWaiting: boolean): CSSProperties {
  // Equal offsets with automatic margins centre the card between two edges. Spread alone it does
  // so vertically; with `left` and `right` at 0 as well, also horizontally.
  const middle = { top: 0, bottom: 0, margin: 'auto' };
  // The seats at the sides come before the test for waiting, so their cards lie 110 pixels from
  // their edge in either state.
  if (localSeat === 1) return { right: 110, ...middle };
  if (localSeat === 3) return { left: 110, ...middle };
  if (isWaiting) return { left: 0, right: 0, ...middle };
  // Only the seats at the bottom and top are left here, once play has begun. Seat 0 gets the lower
  // left; the other card starts 30 pixels left of the centre, near the top.
  return localSeat === 0 ? { left: 110, bottom: 0 } : { left: 'calc(50% - 30px)', top: 14 };
}

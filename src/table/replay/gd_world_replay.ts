/*
 * Draws the states that a recorded deal works out, either one play further with movement and
 * sound, or any place at once. The state last drawn is kept: the next play is computed from it,
 * and a jump compares with it to change less. The count of plays done is also the index of the
 * next record. States, hands and avatars are keyed by server seat, while positions and play areas
 * go by local seat, so one has to be turned into the other.
 */
import { takeCards } from '../../cards/index.ts';
import type { Record as Play } from '../../models/hands.ts';
import type { PlayCardArea } from '../entities/play_card_area.ts';
import type { Pair } from '../stage/components.ts';
import { BaseGameWorld } from '../world/base_world.ts';
import type { GdGameReplay } from './gd_game_replay.tsx';
import { ReplayHand } from './replay_hand.ts';
import { isPass, type ReplayedDeal, type SeatState, type TableState } from './replayed_deal.ts';

/** Where plays lie, by local seat. */
const areas: Pair[] = [
  [0, 100],
  [760, -50],
  [0, -200],
  [-760, -50],
];

/** The table of a recorded deal, with all four hands open. It takes no touches: whoever drives it says where it stands. */
export class GdGameWorldReplay extends BaseGameWorld<GdGameReplay> {
  /** How many plays lie behind. A driver may set it and have the table built anew. */
  recordIndex = 0;
  /**
   * Empty at first, so the first show treats each seat as not yet drawn.
   */
  private state: TableState = new Map();
  private readonly hands = new Map<number, ReplayHand>();

  constructor(
    game: GdGameReplay,
    private readonly deal: ReplayedDeal,
  ) {
    super(game);
    this.mMatchInfo.isVisible = true;
    this.mMatchInfo.updateMagicCardInfo();
    this.seatPlayers();
    const dealt = deal.dealt();
    for (const [sid, { hand }] of dealt) {
      const view = new ReplayHand(game, game.gameModel.getLocalIdxFromServerIdx(sid), hand);
      this.hands.set(sid, this.mHandCardLayer.addChild(view));
    }
    // Comes last, because show needs a hand for each seat in the state.
    this.show(dealt);
  }

  private seatPlayers(): void {
    const { gameModel, height } = this.game;
    const heads: Pair[] = [
      [-1000, height / 2 - 100],
      [1110, height / 2 - 100],
      [600, 110 - height / 2],
      [-1050, 110 - height / 2],
    ];
    areas.forEach(([x, y], seat) => {
      // The area's from is measured from the area itself, not from the table: for local seat 1 its
      // x is 1110 - 760 = 350.
      const [headX, headY] = heads[seat];
      this.mPlayCardAreaList[seat].position.set(x, y);
      this.mPlayCardAreaList[seat].from = [headX - x, headY - y];
    });
    for (const { sid, player } of this.deal.seats) {
      // A missing sid counts as seat 0. A seat without an avatar or a player is passed over.
      const avatar = this.mAvatarMap.get(sid ?? 0);
      if (!avatar || !player) continue;
      const name = gameModel.nameOf({ name: player.name ?? '', nick: player.nick ?? '' });
      avatar.position.set(...heads[gameModel.getLocalIdxFromServerIdx(avatar.serverSeatIdx)]);
      avatar.scale.set(0.6);
      avatar.setHeadScale();
      avatar.showPlayer(Number(player.uid), name, player.icon ?? '');
    }
  }

  /** The next play, with all that is heard and seen of it. */
  playCardReplay(): void {
    // Past the last record there is no play, and the table stays as it is.
    const play = this.deal.records[this.recordIndex];
    if (!play) return;
    const before = this.state;
    // The deal gets the index of this very play, and the count moves on after that: the first call
    // passes 0 and leaves 1.
    this.state = this.deal.next(before, this.recordIndex++);
    for (const [sid, { shown }] of this.state) if (!shown) this.areaOf(sid).clearAreaCard();
    const sid = play.sid ?? 0;
    const seat = this.state.get(sid);
    if (!seat) return;
    this.hands.get(sid)?.show(seat);
    // Only the viewer's own hand sends its cards towards the area. They are looked up in the hand
    // from before the play, because the current state is already the one after it.
    if (sid === this.deal.selfSeat) {
      const { x, y } = this.areaOf(sid).position;
      this.hands.get(sid)?.play(takeCards(before.get(sid)!.hand, play.cards ?? []).taken, [x, y]);
    }
    if (play.finish_num) this.mAvatarMap.get(sid)?.showOrderIcon(play.finish_num, { isShowAnim: true });
    this.showCardNum(sid, seat);
    this.showPlay(sid, play, { isAnimated: true, isPlayAudio: true });
    if (!isPass(play)) this.game.sound.playCardSound('play_card.mp3');
  }

  /** The table as it stood after so many plays, at once. */
  loadTheRecordIndex(): void {
    this.game.tasks.renew();
    this.show(this.deal.at(this.recordIndex));
  }

  /** Only what differs: what is taken away and put back costs a whole layer. */
  private show(state: TableState): void {
    // After three plays the last one is records[2]. At the start the index -1 gives undefined,
    // which no shown play equals.
    const last = this.deal.records[this.recordIndex - 1];
    for (const [sid, seat] of state) {
      const { shown } = seat;
      const before = this.state.get(sid);
      this.hands.get(sid)!.show(seat);
      // The avatar is cleared first and then given what the new state holds, so this also works
      // for a jump back, where a place may be gone again.
      if (seat.place !== before?.place || seat.cardNum !== before?.cardNum) {
        const avatar = this.mAvatarMap.get(sid);
        avatar?.clearState();
        if (seat.place !== undefined) avatar?.showOrderIcon(seat.place);
        this.showCardNum(sid, seat);
      }
      // The latest play is drawn even if it already lay there, and may be heard. Older ones are
      // drawn without sound, and only if they differ.
      if (!shown) this.areaOf(sid).clearAreaCard();
      else if (shown === last) this.showPlay(sid, shown, { isAnimated: false, isPlayAudio: true });
      else if (shown !== before?.shown) this.showPlay(sid, shown, { isAnimated: false, isPlayAudio: false });
    }
    // Stored after the loop, which still compares with the old state.
    this.state = state;
    const isPlayShown = [...state.values()].some(({ shown }) => shown && !isPass(shown));
    if (isPlayShown) this.game.sound.playCardSound('play_card.mp3');
  }

  private showCardNum(sid: number, { cardNum }: SeatState): void {
    // A count that is zero or missing is not drawn.
    if (cardNum) this.mAvatarMap.get(sid)?.showCardNum({ cardNum, isPlayAnim: false });
  }

  /**
   * The sound of a pass starts here, that of laid cards in the callers: a jump that shows cards of
   * three seats plays it once.
   */
  private showPlay(sid: number, play: Play, how: { isAnimated: boolean; isPlayAudio: boolean }): void {
    const area = this.areaOf(sid);
    if (!isPass(play)) area.showCardByData(play.cards!, play.cardstype ?? 0, how);
    else area.showFoldSprite(how);
    if (isPass(play) && how.isPlayAudio) this.game.sound.playCardSound('boy_fold.mp3');
  }

  private areaOf(sid: number): PlayCardArea {
    return this.mPlayCardAreaList[this.game.gameModel.getLocalIdxFromServerIdx(sid)];
  }
}

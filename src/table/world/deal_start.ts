/*
 * Plays the opening of a deal. The start message leads either straight to the countdown or first
 * to the avatars changing seats, with the countdown once the last has arrived. The small table and
 * the countdown are noted in `passing`, so that `clear` can remove them at any moment; the avatars
 * belong to the world and are only moved.
 */
import { PlayerMatchType } from '../../common/enums.ts';
import type { PBGameStartGuandan } from '../../net/generated/messages.ts';
import { GameStartCountdown } from '../entities/clocks.ts';
import { SmallTable } from '../entities/match_info.ts';
import type { Component, Pair } from '../stage/components.ts';
import { easeOut, type Step } from '../stage/table_tasks.ts';
import type { GdGameWorld } from './gd_world.tsx';
import type { WorldPart } from './world_part.ts';

/** Where the players change seats, around the small table, by local seat. */
const mAvatarPosTransposition: Pair[] = [
  [0, 200],
  [380, -130],
  [0, -420],
  [-380, -130],
];

const moveTo = ([x, y]: Pair, seconds: number, ease?: Step['ease']): Step => ({ x, y, seconds, ease });
/**
 * Names no place, only a time.
 */
const pause: Step = { seconds: 0.1 };

/** What is seen before the cards of a deal come: players who change seats, and the countdown. */
export class DealStart implements WorldPart {
  private passing: Component[] = [];

  constructor(private readonly world: GdGameWorld) {}

  clear(): void {
    // `splice(0)` empties the list while handing it over. A part may be gone already, as the small
    // table is after the animation, and must not be destroyed twice.
    for (const part of this.passing.splice(0)) if (!part.destroyed) part.destroy({ children: true });
  }

  onGameStartMsg({ playerMatchType }: PBGameStartGuandan): void {
    if (this.world.game.gameModel.isHandGrabbedCard) return; // nobody waits for cards
    // A missing or zero type counts as fixed teammates: nobody moves.
    if (!playerMatchType || playerMatchType === PlayerMatchType.fixedTeammates) this.playStartCoundown();
    else this.playAvatarTranspositionAnim(playerMatchType);
  }

  private playStartCoundown(): void {
    const countdown = new GameStartCountdown(this.world.game);
    this.world.mTipsLayer.addChild(countdown);
    this.passing.push(countdown);
  }

  /** The players change seats: at random in two laps round the table, else one place on. */
  private playAvatarTranspositionAnim(type: number): void {
    const { world } = this;
    const { gameModel: model } = world.game;
    const table = world.addChild(new SmallTable());
    this.passing.push(table);
    const seatsAtEnd = model.isSpectator ? world.mAvatarPosLooking : world.mAvatarPosPlaying;
    const way = (seat: number, local: number): Step[] => {
      const first = moveTo(mAvatarPosTransposition[local], 0.3);
      if (type !== PlayerMatchType.random) {
        // One place back in the list: local seat 0 goes to place 3, seat 1 to place 0. Each avatar
        // still ends at its own local seat.
        const next = moveTo(mAvatarPosTransposition[(local + 3) % 4], 0.3);
        return [first, pause, next, pause, moveTo(seatsAtEnd[local], 0.3)];
      }
      // Counts from the server seat: seat 3 passes places 2, 3, 0, 1 and then the same again, in
      // 0.8 seconds. As all start together, different seats stay on different places.
      const laps = Array.from({ length: 8 }, (_, i) => moveTo(mAvatarPosTransposition[(seat - 1 + i) % 4], 0.1));
      return [first, pause, ...laps, moveTo(seatsAtEnd[local], 0.3, easeOut)];
    };
    // Each name is hidden at once, before the first wait, and all avatars move side by side.
    const arrivals = [...world.mAvatarMap.values()].map(async (avatar) => {
      avatar.hideName();
      const local = model.getLocalIdxFromServerIdx(avatar.serverSeatIdx);
      await world.game.tasks.move(avatar, ...way(avatar.serverSeatIdx, local));
      // An empty seat moves too, but has no name to show again.
      if (avatar.player) avatar.showName();
    });
    void Promise.all(arrivals).then(() => {
      table.destroy({ children: true });
      this.playStartCoundown();
    });
  }
}

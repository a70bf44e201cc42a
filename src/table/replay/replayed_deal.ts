import { CardCue, type GameCard, takeCards } from '../../cards/index.ts';
import type { Game, Record as Play, SeatInfo } from '../../models/hands.ts';

/** What the replay shows of one seat. */
export type SeatState = {
  /** The cards that are left, column by column. */
  readonly hand: readonly GameCard[];
  /** Somebody has seen this hand being played from: it lies a little higher than when it was dealt. */
  readonly isRaised: boolean;
  /** How many cards are left, where it is told. */
  readonly cardNum?: number;
  /** In which place the player went out. */
  readonly place?: number;
  /** The play, or the pass, that lies in front of the seat. */
  readonly shown?: Play;
};

/** The whole table by server seat. */
export type TableState = ReadonlyMap<number, SeatState>;

/**
 * A recorded deal, and how its table stands after any of its plays. To go on by one play and to jump there give different
 * tables: a jump shows no more than the last plays that matter, and counts the cards only of those who have played.
 */
export class ReplayedDeal {
  readonly magicCard: number;
  readonly seats: readonly SeatInfo[];
  readonly records: readonly Play[];
  /** Whose hand lies at the bottom: the viewer's, or the first one where the viewer didn't play. */
  readonly selfSeat: number;
  private readonly hands: ReadonlyMap<number, GameCard[]>;

  constructor({ table_info, records }: Game, viewerUid: number | null) {
    this.magicCard = table_info?.magic_card ?? 0;
    this.seats = table_info?.seatInfos ?? [];
    this.records = records ?? [];
    const own = this.seats.find(({ player }) => Number(player?.uid) === viewerUid);
    this.selfSeat = (own ?? this.seats[0])?.sid ?? 1;
    this.hands = new Map(this.seats.map(({ sid, cards }) => [sid ?? 0, this.sorted(cards ?? [])]));
  }

  private sorted(values: readonly number[]): GameCard[] {
    const cards = values.map((value) => CardCue.getGameCardByValue(value, this.magicCard));
    return CardCue.groupSameValues(CardCue.cardValueSort(cards)).flat();
  }

  /** Before the first play. */
  dealt(): TableState {
    return new Map([...this.hands].map(([sid, hand]) => [sid, { hand, isRaised: false, cardNum: hand.length }]));
  }

  /** Goes on from the table before a play to the one after it. */
  next(before: TableState, index: number): TableState {
    const play = this.records[index];
    const after = new Map(before);
    if (this.isNewTrick(index))
      for (const [sid, seat] of before) if (seat.shown) after.set(sid, { ...seat, shown: undefined });
    const seat = after.get(play.sid ?? 0);
    if (!seat) return after;
    return after.set(play.sid ?? 0, {
      ...seat,
      ...tell(play, seat, play.finish_num || undefined),
      hand: takeCards(seat.hand, play.cards ?? []).rest,
      isRaised: seat.isRaised || !isPass(play),
      shown: play,
    });
  }

  /** Everybody who still plays has passed since the last play. */
  private isNewTrick(index: number): boolean {
    return index > 3 && this.latest(index).every(isPass);
  }

  /** Jumps to the table after so many plays, wherever it stood before. */
  at(index: number): TableState {
    const played = this.records.slice(0, index);
    const last = this.lastPlays(index);
    return new Map(
      [...this.hands].map(([sid, dealt]) => {
        const own = played.filter((play) => play.sid === sid);
        const hand = takeCards(
          dealt,
          own.flatMap(({ cards }) => cards ?? []),
        ).rest;
        const told = own.reduce<Told>((before, play) => tell(play, before, play.finish_num ?? undefined), {});
        return [sid, { ...told, hand, isRaised: false, shown: last.find((play) => play.sid === sid) }];
      }),
    );
  }

  /** What still lies on the table for whoever is next: the play to beat with the passes since, and what it has beaten. */
  private lastPlays(index: number): Play[] {
    const latest = this.latest(index).reverse();
    const next = this.records[index];
    const turn = this.records.slice(0, index).reverse();
    const end = next ? turn.findIndex(({ sid }) => sid === next.sid) : 0;
    const plays = turn.slice(0, end < 0 ? undefined : end).filter((play) => !isPass(play));
    const toBeat = latest.findIndex((play) => !isPass(play));
    return plays.length > 1 || toBeat < 0 ? latest : latest.slice(0, toBeat + 1);
  }

  /** The last play of each other player who was still in. */
  private latest(index: number): Play[] {
    const out = this.records.slice(0, index).filter(({ finish_num }) => finish_num !== null).length;
    return this.records.slice(Math.max(0, index - Math.max(0, 3 - out)), index);
  }
}

type Told = Pick<SeatState, 'cardNum' | 'place'>;

/** Whoever is out has a place instead of a count. */
const tell = ({ leftcardsnum }: Play, before: Told, place?: number): Told => ({
  cardNum: leftcardsnum || (place === undefined ? before.cardNum : undefined),
  place: place ?? before.place,
});

export const isPass = ({ cards }: Play): boolean => !cards?.length;

/** The places in which the players of a deal go out. */
export const placeNames = ['头游', '二游', '三游', '末游'];

/** Moves somebody in an order of finishing to another place. Whoever had that one gets theirs. */
export const choosePlace = <T>(order: readonly T[], player: T, place: number): T[] =>
  order.with(order.indexOf(player), order[place]).with(place, player);

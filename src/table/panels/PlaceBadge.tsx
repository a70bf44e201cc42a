import { placeNames } from '../../cards/places.ts';

const pictures = ['First', 'Second', 'Third', 'Fourth'];

/** A place, counted from 0. Of somebody who was still playing when the deal was broken off, it isn't known. */
export function PlaceBadge({ place, className }: { place: number; className?: string }) {
  const index = Math.min(place, 3);
  if (place < 0) return null;
  return (
    <img
      src={`assets/images/gameGd/avatar/${pictures[index]}.png`}
      alt={placeNames[index]}
      width={38}
      className={className}
    />
  );
}

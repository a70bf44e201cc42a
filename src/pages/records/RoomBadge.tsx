import { isInOpenRoom } from '../../models/deals.ts';
import type { Game } from '../../models/hands.ts';
import type { MatchRecordProvider } from '../../state/records.ts';

/** In which room a deal was played, where there are two. */
export function RoomBadge({ deal, match }: { deal: Game; match: MatchRecordProvider }) {
  if (!match.isFourPersonTeamMatch) return null;
  const isOpen = isInOpenRoom(deal);
  return (
    <img
      src={`assets/images/common/${isOpen ? 'open' : 'close'}_room.png`}
      alt={isOpen ? '开室' : '闭室'}
      height={16}
    />
  );
}

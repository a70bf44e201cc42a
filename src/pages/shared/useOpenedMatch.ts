import { useState } from 'react';
import type { View } from '../../common/view.ts';
import { useView, useVisibility } from '../../navigation/hooks.ts';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider, MatchScoreboardProvider } from '../../state/match.ts';
import { useHolderValue } from '../../state/useHolder.ts';

/**
 * The match that a page was opened for. The user may look at another one above it: back here, what the page opens next is
 * about this one again.
 */
export function useOpenedMatch(): MatchDetailsProvider {
  const [match, setMatch] = useState(copyMatch);
  // A page that opens quickly may be there before the match's details.
  const haveDetailsCome = useHolderValue(
    MatchDetailsProvider,
    ({ matchId, gameType }) => matchId === match.matchId && gameType !== null && match.gameType === null,
  );
  if (haveDetailsCome) setMatch(copyMatch);
  useVisibility({
    onPopNext() {
      if (read(MatchDetailsProvider).matchId === match.matchId) return;
      read(MatchScoreboardProvider).clearAll();
      read(MatchDetailsProvider).copy(match);
    },
  });
  return match;
}

/**
 * For requests whose answers go into the holders that all pages of a match read: it counts as gone while the page of another
 * match lies above, which has taken them over.
 */
export function useViewOfMatch(matchId: number): View {
  const view = useView();
  const [owner] = useState<View>({
    get mounted() {
      return view.mounted && read(MatchDetailsProvider).matchId === matchId;
    },
  });
  return owner;
}

const copyMatch = () => new MatchDetailsProvider().copy(read(MatchDetailsProvider));

import { KtText } from '../../ui/display/KtText.tsx';
import { KtSearch } from '../../ui/forms/KtSearch.tsx';
import { useMatch } from '../shared/matches/useMatch.ts';

type Options = { matchId: number; hint: string; onSearch: (text: string) => void };

/** Says which match people are asked to play in: its list may have moved under the finger. And finds those people. */
export function InvitationHead({ matchId, hint, onSearch }: Options) {
  const { title } = useMatch(matchId);
  return (
    <>
      <KtText fontSize="text" color="var(--gold)" margin="12px 14px 0" maxLines={5}>
        {title ?? '\u00a0' /* Its line is there from the start, so that nothing moves. */}
      </KtText>
      <KtSearch hint={hint} margin="10px" onSearch={onSearch} />
    </>
  );
}

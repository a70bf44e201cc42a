import { MatchLevel } from '../../../common/enums.ts';
import { KtText } from '../../../ui/display/KtText.tsx';

/** Who held a match, with the platform's own in gold. */
export const MatchLevelText = ({ level, isFramed = false }: { level: number | null; isFramed?: boolean }) => (
  <KtText
    color={level === MatchLevel.official ? 'var(--gold)' : '#59a2e2'}
    fontSize="small"
    {...(isFramed && { borderWidth: 0.5, borderRadius: 3, padding: '1px 6px' })}
  >
    {MatchLevel.getName(level)}
  </KtText>
);

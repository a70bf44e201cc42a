import { type ComponentProps, useMemo } from 'react';
import { day } from '../../../common/time.ts';
import type { MatchDetailsProvider } from '../../../state/match.ts';
import { useHolder } from '../../../state/useHolder.ts';
import { KtCountDown } from '../../../ui/display/KtCountDown.tsx';

/** From more seconds than this on, whole days are counted. */
export const ScoreBoardConfig = { countdownByDays: 3 * day };

type Options = ComponentProps<typeof KtCountDown> & { match: MatchDetailsProvider };

/** The time that the last score board named. Until the next one comes the count-down knows better than its owner. */
export function MatchTime({ match, ...options }: Options) {
  const { version } = useHolder(match);
  // biome-ignore lint/correctness/useExhaustiveDependencies: in a pause, one score board names the same time as the next
  return useMemo(() => <KtCountDown {...options} />, [version, options.seconds, options.isPause]);
}

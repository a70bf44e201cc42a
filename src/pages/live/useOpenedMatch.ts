import { useState } from 'react';
import { read } from '../../state/holder.ts';
import { MatchDetailsProvider } from '../../state/match.ts';

/** The match that a page was opened for: the user may look at another one above it, and comes back to this one. */
export const useOpenedMatch = (): MatchDetailsProvider =>
  useState(() => Object.assign(new MatchDetailsProvider(), read(MatchDetailsProvider)))[0];

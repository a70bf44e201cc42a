import { useRef, useState } from 'react';
import { logger } from '../../common/logger.ts';
import { useDebounceUtil } from '../useDebounceUtil.ts';

type Options = {
  /** The server isn't asked about a text that can't mean anything yet. */
  isComplete?: (text: string) => boolean;
  /** How long the typing pauses before the server is asked. */
  delay?: number;
};

/**
 * Finds what the text in a field means. The server is asked when the typing pauses, or at once with `lookUp`, which fails
 * if the search does. Nothing is found until it has answered for just this text: the answer for an older one would bring
 * the wrong person in.
 */
export function useTypedSearch<T>(
  search: (text: string, isWanted: () => boolean) => Promise<T | undefined>,
  { isComplete = Boolean, delay }: Options = {},
) {
  const debounce = useDebounceUtil(delay);
  const latest = useRef('');
  const [state, setState] = useState<{ text: string; found?: T }>({ text: '' });

  const lookUp = async () => {
    debounce.cancel();
    const text = latest.current;
    const isWanted = () => text === latest.current;
    const found = await search(text, isWanted);
    if (isWanted()) setState({ text, found });
  };
  return {
    ...state,
    lookUp,
    type(text: string) {
      latest.current = text;
      setState({ text });
      debounce.cancel();
      if (isComplete(text)) debounce.run(() => lookUp().catch((e) => logger.error('useTypedSearch e: ', e)));
    },
  };
}

import { useState } from 'react';

/**
 * For controls that show what was chosen whether or not the page takes it over. A value that the page hasn't given before
 * replaces the choice.
 */
export function useOwnValue<T>(given: T): [value: T, choose: (value: T) => void] {
  const [state, setState] = useState({ given, value: given });
  const isNew = state.given !== given;
  if (isNew) setState({ given, value: given });
  return [isNew ? given : state.value, (value) => setState({ given, value })];
}

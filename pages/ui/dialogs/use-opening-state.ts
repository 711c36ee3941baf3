import { useState } from 'react';

/**
 * State of one opening of a dialog, which stays mounted in between: the next request begins anew, and whatever comes late
 * for the one before is dropped.
 */
export function useOpeningState<Value>(request: object, begin: () => Value) {
  const [state, setState] = useState(() => ({ request, value: begin() }));
  let current = state;
  if (state.request !== request) {
    current = { request, value: begin() };
    setState(current);
  }
  const setValue = (value: Value) => setState((latest) => (latest.request === request ? { request, value } : latest));
  return [current.value, setValue] as const;
}

import { useState } from 'react';

/** State of one opening of a dialog, which stays mounted in between: the next request begins anew. */
export function useOpeningState<Value>(request: object, begin: () => Value) {
  const [state, setState] = useState(() => ({ request, value: begin() }));
  let current = state;
  if (state.request !== request) {
    current = { request, value: begin() };
    setState(current);
  }
  return [current.value, (value: Value) => setState({ request, value })] as const;
}

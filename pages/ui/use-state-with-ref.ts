import { useCallback, useRef, useState, type RefObject } from 'react';

type Update<T> = T | ((latest: T) => T);

/** State whose newest value callbacks and timers can read without being made anew. */
export function useStateWithRef<T>(initial: T): [value: T, setValue: (update: Update<T>) => void, ref: RefObject<T>] {
  const [value, setValue] = useState(initial);
  const ref = useRef(initial);
  const update = useCallback((next: Update<T>) => {
    ref.current = next instanceof Function ? next(ref.current) : next;
    setValue(() => ref.current);
  }, []);
  return [value, update, ref];
}

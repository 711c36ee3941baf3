import { useEffect, useRef } from 'react';
import { rememberPlace } from './place-in-page.ts';

/** A user who removes a row by keyboard goes on from what took its place. Call the answer with the pressed button. */
export function useFocusAfterRemoval(count: number): (button: Element) => void {
  const findNext = useRef<ReturnType<typeof rememberPlace>>(undefined);
  useEffect(() => {
    if (document.activeElement === document.body) findNext.current?.()?.focus();
    findNext.current = undefined;
  }, [count]);
  return (button) => {
    findNext.current = rememberPlace(button);
  };
}

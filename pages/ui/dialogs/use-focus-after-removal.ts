import { useEffect, useRef } from 'react';
import { rememberPlace } from './place-in-page.ts';

/** Who removes a row by keyboard goes on from what took its place. The answer is told which button is pressed. */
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

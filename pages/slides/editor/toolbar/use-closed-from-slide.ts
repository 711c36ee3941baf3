import { useEffect, useEffectEvent } from 'react';

/** A click in the slide closes what is open above it, as one beside it does: the page hears nothing of it but the blur. */
export function useClosedFromSlide(close: () => void): void {
  const closeForFrame = useEffectEvent(() => {
    if (document.activeElement?.localName === 'iframe') close();
  });
  useEffect(() => {
    const listener = () => closeForFrame();
    addEventListener('blur', listener);
    return () => removeEventListener('blur', listener);
  }, []);
}

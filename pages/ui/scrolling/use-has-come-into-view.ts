import { useEffect, useState, type RefObject } from 'react';

/** Whether an element has been in view, or as near to it as the margin says. Once seen, it counts as seen. */
export function useHasComeIntoView(place: RefObject<Element | null>, scrollMargin = '0px'): boolean {
  const [hasCome, setHasCome] = useState(false);
  useEffect(() => {
    if (hasCome || !place.current) return undefined;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setHasCome(true);
      },
      { scrollMargin },
    );
    observer.observe(place.current);
    return () => observer.disconnect();
  }, [place, scrollMargin, hasCome]);
  return hasCome;
}

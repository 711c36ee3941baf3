import { useEffect, type RefObject } from 'react';

const NEAR = 10;

/** Keeps the end of a box in view while its first child grows, until the user scrolls up; back at the end, again. */
export function useFollowEnd(box: RefObject<HTMLElement | null>, isGrowing: boolean): void {
  useEffect(() => {
    const place = box.current;
    if (!isGrowing || !place?.firstElementChild) return undefined;
    let isFollowing = true;
    let last = 0;
    const showEnd = new ResizeObserver(() => {
      if (isFollowing) place.scrollTop = place.scrollHeight;
    });
    showEnd.observe(place);
    showEnd.observe(place.firstElementChild);
    const scrolled = () => {
      // More text may have come since the box was scrolled: only a step back is the user's.
      if (place.scrollTop + place.clientHeight >= place.scrollHeight - NEAR) isFollowing = true;
      else if (place.scrollTop < last) isFollowing = false;
      last = place.scrollTop;
    };
    place.addEventListener('scroll', scrolled, { passive: true });
    return () => {
      showEnd.disconnect();
      place.removeEventListener('scroll', scrolled);
    };
  }, [box, isGrowing]);
}

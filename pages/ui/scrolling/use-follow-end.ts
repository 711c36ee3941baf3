import { useEffect, useRef } from 'react';

const NEAR = 10;

/** Keeps the end of a growing element in view until the user scrolls up, and again once they are back at the end. */
export function useFollowEnd(isGrowing: boolean) {
  const growing = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const box = growing.current && scrollBoxOf(growing.current);
    if (!growing.current || !box || !isGrowing) return undefined;
    let isFollowing = true;
    let last = box.scrollTop;
    const look = () => {
      const isAtEnd = box.scrollTop + box.clientHeight >= box.scrollHeight - NEAR;
      isFollowing = isAtEnd || (isFollowing && box.scrollTop >= last);
      last = box.scrollTop;
    };
    const observer = new ResizeObserver(() => {
      if (isFollowing) box.scrollTop = box.scrollHeight;
    });
    observer.observe(growing.current);
    box.addEventListener('scroll', look, { passive: true });
    return () => {
      observer.disconnect();
      box.removeEventListener('scroll', look);
    };
  }, [isGrowing]);
  return growing;
}

function scrollBoxOf(element: Element): Element | null {
  let box = element.parentElement;
  while (box && !/auto|scroll/.test(getComputedStyle(box).overflowY)) box = box.parentElement;
  return box;
}

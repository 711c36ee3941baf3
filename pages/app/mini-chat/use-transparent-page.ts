import { useLayoutEffect } from 'react';

/** Nothing but what the page draws is seen of its window. */
export function useTransparentPage(): void {
  useLayoutEffect(() => {
    const elements = [document.documentElement, document.body, document.getElementById('root')];
    const before = elements.map((element) => element?.style.background ?? '');
    for (const element of elements) element?.style.setProperty('background', 'transparent', 'important');
    return () => elements.forEach((element, index) => element && (element.style.background = before[index] ?? ''));
  }, []);
}

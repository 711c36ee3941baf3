import { useEffect } from 'react';
import { useStateWithRef } from './use-state-with-ref.ts';

/**
 * Whether somebody looks at the page. They do until the first change, also when it starts hidden. A tab isn't told when
 * its window is covered or minimized, as it has to work on at full speed, but every page hears when it loses the focus.
 */
export function usePageVisibility() {
  const [pageVisible, setPageVisible, pageVisibleRef] = useStateWithRef(true);
  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    const update = () => setPageVisible(!document.hidden && document.hasFocus());
    for (const moment of ['visibilitychange', 'focus', 'blur']) window.addEventListener(moment, update, { signal });
    return () => listening.abort();
  }, [setPageVisible]);
  return { pageVisible, pageVisibleRef };
}

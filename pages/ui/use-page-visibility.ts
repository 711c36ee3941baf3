import { useEffect } from 'react';
import { useStateWithRef } from './use-state-with-ref.ts';

/** Whether the page is shown. It counts as shown until the first change, also when it starts hidden. */
export function usePageVisibility() {
  const [pageVisible, setPageVisible, pageVisibleRef] = useStateWithRef(true);
  useEffect(() => {
    const update = () => setPageVisible(!document.hidden);
    window.addEventListener('visibilitychange', update);
    return () => window.removeEventListener('visibilitychange', update);
  }, [setPageVisible]);
  return { pageVisible, pageVisibleRef };
}

import { type RefObject, useEffect, useRef, useState } from 'react';
import type { ServedPageChange, ServedPageMessage } from '#contract/frames/served-page.ts';

/** A page that hears at all answers at once. */
const PATIENCE_MS = 1000;

/**
 * Tells the page in a frame when it has been written anew: it then loads in its place, and what was in view stays there.
 * Answers another number when it needs a new frame, as a page that hangs hears nothing.
 */
export function useChangedPage(
  frame: RefObject<HTMLIFrameElement | null>,
  served: { readonly url?: string } | undefined,
): number {
  const [attempt, setAttempt] = useState(0);
  const shown = useRef<string>(undefined);
  useEffect(() => {
    if (!served?.url) return;
    const isFirst = shown.current !== served.url;
    shown.current = served.url;
    if (isFirst) return;
    const timer = setTimeout(() => setAttempt((last) => last + 1), PATIENCE_MS);
    const page = frame.current?.contentWindow;
    const hear = ({ source, data }: MessageEvent<ServedPageMessage | undefined>) => {
      if (source === page && data?.type === 'served-page:reloads') clearTimeout(timer);
    };
    addEventListener('message', hear);
    page?.postMessage({ type: 'served-page:changed' } satisfies ServedPageChange, '*');
    return () => {
      clearTimeout(timer);
      removeEventListener('message', hear);
    };
  }, [frame, served]);
  return attempt;
}

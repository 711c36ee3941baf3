import { useEffect, useImperativeHandle, useLayoutEffect, useRef, type ComponentProps } from 'react';
import { useLinkInterceptor } from './use-link-interceptor.ts';

export interface SafeIframeProps extends ComponentProps<'iframe'> {
  /** Names the frame to screen readers. */
  readonly title: string;
  readonly enableLinkInterceptor?: boolean;
  readonly onIframeLoad?: (frame: HTMLIFrameElement) => void;
  /** Called once the framed document is parsed, before its pictures are there. Never for a page of another origin. */
  readonly onIframeDOMReady?: (frame: HTMLIFrameElement) => void;
}

const GIVE_UP = 5000;
const INJECTION_DELAY = 100;

/**
 * The frame for previews. Content given by `srcDoc`, or by an object or data address, must have the sandbox
 * "allow-scripts" alone: with "allow-same-origin" it would reach the bridge to the machine through its parent.
 */
export function SafeIframe(props: SafeIframeProps) {
  const { ref, title, enableLinkInterceptor = true, onIframeLoad, onIframeDOMReady, onLoad, ...rest } = props;
  const frame = useRef<HTMLIFrameElement>(null);
  const { injectLinkInterceptor } = useLinkInterceptor();
  useImperativeHandle(ref, () => frame.current as HTMLIFrameElement);

  const notify = useRef(onIframeDOMReady);
  useEffect(() => {
    notify.current = onIframeDOMReady;
  });
  const isAwaited = onIframeDOMReady !== undefined;
  // Before the browser gets to follow the new address: what the frame shows now is the document to ignore.
  useLayoutEffect(() => {
    const element = frame.current;
    if (!element || !isAwaited) return;
    return awaitNextDocument(element, () => notify.current?.(element));
  }, [rest.src, rest.srcDoc, isAwaited]);

  return (
    // oxlint-disable-next-line react/iframe-missing-sandbox -- the caller knows what it shows
    <iframe
      {...rest}
      title={title}
      ref={frame}
      onLoad={(event) => {
        const element = event.currentTarget;
        if (enableLinkInterceptor) setTimeout(() => injectLinkInterceptor(element), INJECTION_DELAY);
        onIframeLoad?.(element);
        onLoad?.(event);
      }}
    />
  );
}

/** Calls back when the frame has parsed a document other than its present one. Gives up when none comes. */
function awaitNextDocument(frame: HTMLIFrameElement, onParsed: () => void): () => void {
  const present = frame.contentDocument;
  const end = performance.now() + GIVE_UP;
  const waiting = new AbortController();
  let request = 0;

  const look = () => {
    const framed = frame.contentDocument;
    if (!framed || framed === present) {
      if (performance.now() < end) request = requestAnimationFrame(look);
    } else if (framed.readyState === 'loading') {
      framed.addEventListener('DOMContentLoaded', onParsed, { once: true, signal: waiting.signal });
    } else onParsed();
  };
  look();

  return () => {
    waiting.abort();
    cancelAnimationFrame(request);
  };
}

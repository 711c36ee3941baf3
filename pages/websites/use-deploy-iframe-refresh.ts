import { useEffect, useRef, useState } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';

interface RefreshOptions {
  readonly url: string;
  readonly isDeployUrl?: boolean;
  /** Milliseconds that the service takes to apply the setting. */
  readonly refreshDelay?: number;
  readonly enabled?: boolean;
}

/** Loads the frame of a published site again after its watermark was switched on or off. */
export function useDeployIframeRefresh({
  url,
  isDeployUrl = false,
  refreshDelay = 5000,
  enabled = true,
}: RefreshOptions) {
  const iframeRef = useRef<HTMLIFrameElement>(null);
  const [iframeKey, setIframeKey] = useState(0);
  const seen = useRef<boolean>(undefined);

  const website = useAppSelector(({ history }) => {
    if (!enabled || !isDeployUrl || !url) return undefined;
    const websites = history.chatHistoryMap[history.currentChatId ?? 0]?.chat_websites ?? {};
    return Object.values(websites).find(({ connect_domains = [] }) =>
      connect_domains.some(({ domain }) => domain && url.includes(domain)),
    );
  });
  const removeWatermark = website?.remove_watermark;

  useEffect(() => {
    if (removeWatermark === undefined || removeWatermark === seen.current) return;
    seen.current = removeWatermark;
    const timer = setTimeout(() => {
      const frame = iframeRef.current;
      if (!frame) return;
      try {
        const { src } = frame;
        frame.src = '';
        frame.src = src;
      } catch {
        setIframeKey((key) => key + 1);
      }
    }, refreshDelay);
    return () => clearTimeout(timer);
  }, [removeWatermark, refreshDelay]);

  return { iframeRef, iframeKey, currentWebsiteInfo: website && { website, removeWatermark } };
}

import { useCallback, useEffect, useRef, useState } from 'react';
import { fetchPageTitle, prefetchPageTitle } from '#pages/core/links/page-title.ts';

interface PageTitleOptions {
  /** Whether the title is fetched without being asked for. */
  readonly immediate?: boolean;
  /** Whether another address fetches its title, too. */
  readonly refreshOnUrlChange?: boolean;
}

/** The title of a web page; its address until the title is known, and when there is none. */
export function usePageTitle(url: string, { immediate = true, refreshOnUrlChange = true }: PageTitleOptions = {}) {
  const [found, setFound] = useState({ url, title: url });
  const [loading, setLoading] = useState(false);
  const [firstUrl] = useState(url);
  const latestUrl = useRef('');

  const refresh = useCallback(async () => {
    latestUrl.current = url;
    setLoading(true);
    const title = await fetchPageTitle(url);
    // A slow answer about the address before is no longer wanted.
    if (latestUrl.current !== url) return;
    setFound({ url, title });
    setLoading(false);
  }, [url]);

  const isWanted = immediate && url !== '' && (refreshOnUrlChange || url === firstUrl);
  useEffect(() => {
    if (isWanted) void refresh();
  }, [isWanted, refresh]);

  const title = found.url === url ? found.title : url;
  return { title, loading, refresh, prefetch: () => prefetchPageTitle(url) };
}

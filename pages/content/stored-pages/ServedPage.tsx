import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { SERVED_PAGE_RIGHTS } from '#contract/frames/served-page.ts';
import { useFileMoment } from '#pages/chat/results/use-file-moment.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { SafeIframe } from '#pages/ui/frames/SafeIframe.tsx';
import { useChangedPage } from './use-changed-page.ts';
import { usePageWishes } from './use-page-wishes.ts';

interface ServedPageProps {
  readonly title: string;
  /** The page, as the agent wrote it. */
  readonly text: string;
  /** Where it lies on this machine: it may then load what lies in the same folder. */
  readonly place?: { readonly folder: string; readonly path: string };
  readonly className?: string;
  readonly ref?: Ref<HTMLIFrameElement>;
}

/** A page that the agent wrote. Its scripts run, but out of reach of everything that is ours. */
export function ServedPage({ text, place, ...props }: ServedPageProps) {
  const frame = { ...props, sandbox: SERVED_PAGE_RIGHTS };
  // The page server of the developers knows no such addresses.
  if (desktopPlatform.isDev) return <SafeIframe {...frame} srcDoc={text} />;
  return <ServedFrame {...frame} text={text} place={place} />;
}

function ServedFrame({ text, place, ref, ...frame }: ServedPageProps & { readonly sandbox: string }) {
  const { folder: root, path: file_path } = place ?? {};
  const box = useRef<HTMLIFrameElement>(null);
  useImperativeHandle(ref, () => box.current as HTMLIFrameElement);
  /** Where the page lies. It stays there when it is written anew. */
  const [url, setUrl] = useState<string>();
  const lastUrl = useRef<string>(undefined);
  const { state, data, reload } = useLoaded(async () => {
    const answer = await fileToolAPI.serve({ text, root, file_path, url: lastUrl.current });
    if (answer.success) lastUrl.current = answer.url;
    return answer;
  }, [text, root, file_path]);
  if (data?.success && data.url !== url) setUrl(data.url);
  useEffect(() => {
    if (!url) return undefined;
    return () => void fileToolAPI.stopServing(url);
  }, [url]);
  const attempt = useChangedPage(box, data?.success ? data : undefined);
  usePageWishes(box, url);

  const moment = useFileMoment();
  const look = useEffectEvent(async () => {
    if (!url || !root) return;
    const answer = await fileToolAPI.hasChanged(url);
    if (answer.success && answer.hasChanged) reload();
  });
  useEffect(() => void look(), [moment]);
  if (state === 'failed') return <LoadFailure onRetry={reload} />;
  return url && <SafeIframe key={`${url} ${attempt}`} {...frame} ref={box} src={url} />;
}

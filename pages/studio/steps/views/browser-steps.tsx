import { useEffect, useState } from 'react';
import { EMBEDDED_PAGES } from '#contract/embedded-pages.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { ImageGallery } from '#pages/content/pictures/ImageGallery.tsx';
import { LiveViewPlace } from '../../live-view/LiveViewPlace.tsx';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import { StepGrid } from '../frame/StepGrid.tsx';
import { StepPicture } from '../frame/StepPicture.tsx';
import { RequestResponseView } from '../RequestResponseView.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './browser-steps.module.css';

/** Steps of a browser that runs with the service. Until there are pictures of what it did, the user watches it. */
export function BrowserUseView(props: ToolCallViewProps) {
  const { result, status } = props.data;
  const shots = recordsOf(result.step_screenshots);
  const { hasCloudBrowser } = useChatSurroundings();
  if (hasCloudBrowser && (shots.length === 0 || status === ToolCallStatus.Start)) return <LiveViewPlace />;
  if (shots.length === 0) return <RequestResponseView {...props} />;
  if (shots.length === 1 || status === ToolCallStatus.Start)
    return shots.map((shot, place) => <Screenshot key={place} shot={shot} width={1024} />);
  return (
    <StepGrid count={shots.length}>
      {(place, isLarge) => <Screenshot shot={shots[place] ?? {}} width={isLarge ? 1600 : 512} />}
    </StepGrid>
  );
}

function Screenshot({ shot, width }: { readonly shot: Fields; readonly width: number }) {
  const title = textOf(shot, 'title');
  return (
    <span className={styles.shot}>
      <StepPicture address={textOf(shot, 'url')} alt={title} width={width} className={styles.picture} />
      {title && (
        <span className={styles.title} title={title}>
          {title}
        </span>
      )}
    </span>
  );
}

export function BrowserAgentView(props: ToolCallViewProps) {
  const { args, result, status } = props.data;
  if (status !== ToolCallStatus.Finished) return <BrowserUseView {...props} />;
  return (
    <>
      <p className={styles.text}>{tIn(props.language, 'browser_agent_query', textOf(args, 'query'))}</p>
      <p className={styles.text}>{tIn(props.language, 'browser_agent_summary', textOf(result, 'task_summary'))}</p>
    </>
  );
}

/** The page that the agent opened, as it is now. It is loaded only after the agent, and while somebody looks. */
export function BrowserPageFrameView(props: ToolCallViewProps) {
  const { args, result, status } = props.data;
  const address = webAddress(textOf(args, 'url') || textOf(result, 'url'));
  const [isOnScreen, setIsOnScreen] = useState(false);
  // A hidden tab has no effects.
  useEffect(() => {
    setIsOnScreen(true);
    return () => setIsOnScreen(false);
  }, []);
  if (status !== ToolCallStatus.Finished || !address) return <NothingToShow {...props} />;
  if (!isOnScreen) return <div className={styles.page} />;
  return <webview partition={EMBEDDED_PAGES} src={address} className={styles.page} />;
}

export function ScreenshotGalleryView(props: ToolCallViewProps) {
  const { result } = props.data;
  const url = webAddress(result.screenshot_url);
  if (!url) return <NothingToShow {...props} />;
  return <ImageGallery images={[{ url, alt: textOf(result, 'page_title', 'screenshot_path') || 'Screenshot' }]} />;
}

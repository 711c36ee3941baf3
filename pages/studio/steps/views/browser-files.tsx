import type { ReactNode } from 'react';
import { textOf, type Fields } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { localPath } from '#pages/content/links/local-path.ts';
import { MessageImage } from '#pages/content/pictures/MessageImage.tsx';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { FilePreviewTabs } from '../frame/FilePreviewTabs.tsx';
import { NothingToShow } from '../frame/NothingToShow.tsx';
import { ToolCodeText } from '../frame/ToolCodeText.tsx';
import type { ToolCallViewProps } from '../tool-call-view.ts';
import styles from './browser-steps.module.css';

// What the browser on this machine has written into the chat's working folder.

const pathOf = (result: Fields) => textOf(result, 'file_path', 'origin_dom_file_path', 'filepath');

interface FileContentProps extends ToolCallViewProps {
  readonly children: (text: string) => ReactNode;
}

function FileContent({ children, ...props }: FileContentProps) {
  const { folder } = useChatSurroundings();
  const path = localPath(pathOf(props.data.result), folder);
  const file = useLoaded(async () => (path ? fileToolAPI.read({ file_path: path }) : undefined), [path]);
  if (file.state === 'loading') return <LateLoader />;
  if (file.state === 'failed') return <LoadFailure onRetry={file.reload} />;
  return file.data?.content ? children(file.data.content) : <NothingToShow {...props} />;
}

export const DomSnapshotView = (props: ToolCallViewProps) => (
  <FileContent {...props}>{(text) => <ToolCodeText text={text} language="html" />}</FileContent>
);

export const PageMarkdownView = (props: ToolCallViewProps) => (
  <FileContent {...props}>{(text) => <FilePreviewTabs text={text} />}</FileContent>
);

export function ScreenshotFileView(props: ToolCallViewProps) {
  const path = pathOf(props.data.result);
  if (!path) return <NothingToShow {...props} />;
  return <MessageImage src={path} alt={tIn(props.language, 'browser_screenshot')} className={styles.picture} />;
}

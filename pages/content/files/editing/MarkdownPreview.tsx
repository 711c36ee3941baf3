import { ChatIdProvider } from '../../ChatIdProvider.tsx';
import { useChatSurroundings } from '../../chat-surroundings.ts';
import { MessageMarkdown } from '../../markdown/MessageMarkdown.tsx';
import type { WorkspaceFile } from './workspace-file.ts';

interface MarkdownPreviewProps {
  readonly file: WorkspaceFile;
  readonly text: string;
}

/** A Markdown file as it reads. Its pictures and links begin in its own folder, not in that of the task. */
export function MarkdownPreview({ file: { name, path, local }, text }: MarkdownPreviewProps) {
  const folder = (local?.path ?? path).slice(0, -name.length - 1);
  return (
    <ChatIdProvider {...useChatSurroundings()} folder={folder}>
      <MessageMarkdown isForeign>{text}</MessageMarkdown>
    </ChatIdProvider>
  );
}

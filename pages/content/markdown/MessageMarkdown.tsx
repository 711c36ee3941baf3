import clsx from 'clsx';
import { useMemo } from 'react';
import type { SearchItem } from '#contract/records/message.ts';
import { useLibrary } from '../lazy-library.ts';
import { markdownLibrary } from './load-markdown.ts';
import { MessageContext } from './message-context.ts';
import { keepLinkedSearchItems } from '../steps/search-sources.ts';
import './MessageMarkdown.css';

interface MessageMarkdownProps {
  readonly msg_id?: number;
  /** The whole text, or as much of it as has arrived. */
  readonly children: string;
  readonly msgFinished?: boolean;
  /** Whether more text follows. Change it on the mounted element when the message ends: nothing is drawn anew then. */
  readonly isStreaming?: boolean;
  readonly className?: string;
  /** Whether somebody else than the agent wrote the text, such as a web page: the app's own tags are plain text there. */
  readonly isForeign?: boolean;
  /** What the message was found in, by the number under which its text cites it. */
  readonly searchItems?: Readonly<Record<string, SearchItem>>;
}

/** Facts about a file, which stand in lines of their own above its text. Read as Markdown they would run together. */
const FACTS = /^---[ \t]*\r?\n(?=[\w-]+:)([^]*?)\n---[ \t]*(?=\r?\n|$)/;

/** The text of a message: markdown with the app's own tags, made harmless. */
export function MessageMarkdown(props: MessageMarkdownProps) {
  const {
    msg_id: msgId,
    children,
    isStreaming = false,
    msgFinished = !isStreaming,
    className,
    isForeign = false,
    searchItems,
  } = props;
  const markdown = useLibrary(markdownLibrary);
  const source = typeof children === 'string' ? children : '';
  const text = isForeign ? source.replace(FACTS, '```yaml\n$1\n```') : source;
  const around = useMemo(
    () => ({ msgId, isFinished: msgFinished, isForeign, sources: keepLinkedSearchItems(searchItems) }),
    [msgId, msgFinished, isForeign, searchItems],
  );
  return (
    <div className={clsx('trelvo-markdown', className, !markdown && 'raw-text')}>
      {markdown ? (
        <MessageContext value={around}>
          <markdown.MessageText isGrowing={isStreaming} isForeign={isForeign}>
            {text}
          </markdown.MessageText>
        </MessageContext>
      ) : // Until the renderer is there, the plain text of the answer.
      isForeign ? (
        text
      ) : (
        text.replace(/^\s*<think\b[^]*?<\/think>\s*/i, '')
      )}
    </div>
  );
}

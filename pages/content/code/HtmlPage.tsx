import { useChatSurroundings } from '../chat-surroundings.ts';
import { useMessageAround } from '../markdown/message-context.ts';
import { CodeBlock } from './CodeBlock.tsx';
import { HtmlCard } from './HtmlCard.tsx';

interface HtmlPageProps {
  /** The place of its block in the message. */
  readonly index: number;
  readonly children: string;
}

/** An HTML page that stands in a message: a card where the chat can open it, else its code. */
export function HtmlPage({ index, children }: HtmlPageProps) {
  const { openHtmlPage } = useChatSurroundings();
  const { msgId } = useMessageAround();
  if (openHtmlPage && msgId !== undefined) return <HtmlCard msg_id={msgId} idx={index} />;
  return <CodeBlock language="html">{children}</CodeBlock>;
}

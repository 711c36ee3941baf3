import { memo } from 'react';
import type { ChatStatus } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { tIn } from '#pages/base/translate.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import type { MessageNode } from '#pages/content/steps/message-tree.ts';
import { readCallOf, type ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { AgentRow } from './AgentRow.tsx';
import { messageDisplayFlags } from './message-display-flags.ts';
import { RemixCard } from '../results/RemixCard.tsx';
import { StatusNotice } from '../status/StatusNotice.tsx';
import { TaskCompletedFiles } from '../results/TaskCompletedFiles.tsx';
import { UserMessageBubble } from '../own-message/UserMessageBubble.tsx';

export interface MessageRowProps {
  readonly message: MessageNode;
  readonly onClickMessage?: (message: ChatMessage) => void;
  readonly language?: string;
  /** What the agent did when this step came of it. */
  readonly parentCall?: ToolCallViewData;
  readonly isLast?: boolean;
  readonly isFirst?: boolean;
  readonly chatStatus?: ChatStatus;
  readonly next?: ChatMessage;
  readonly previous?: ChatMessage;
  /** Whether the message may be edited and taken back. */
  readonly mayRollBack?: boolean;
}

/** One message of the thread, according to its kind. Kinds that this build does not know are not drawn. */
export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, language, parentCall, chatStatus, previous } = props;
  const { hasPanel } = useChatSurroundings();
  const flags = messageDisplayFlags({ message, parentCall, chatStatus, hasPanel });
  if (flags.type === MessageType.UserStopAgent) return <StatusNotice language={language} />;
  if (flags.type === MessageType.ContinueWithAgent) {
    return <StatusNotice text={tIn(language, 'new_chat_is_agent')} language={language} />;
  }
  if (!flags.isKnownMsg) return null;
  if (flags.shouldShowFile) return <TaskCompletedFiles data={message} language={language} />;
  if (flags.isSent) {
    const mayRollBack = Boolean(props.mayRollBack && !(previous && asksForAccess(previous)));
    return <UserMessageBubble {...props} flags={flags} mayRollBack={mayRollBack} />;
  }
  if (flags.type === MessageType.Remix) return <RemixCard {...props} flags={flags} Row={MessageRow} />;
  return <AgentRow {...props} flags={flags} Row={MessageRow} />;
});

/** What the user gave at that point cannot be taken back. */
function asksForAccess(message: ChatMessage): boolean {
  const type = readCallOf(message)?.type;
  return type === ToolType.GetSecrets || type === ToolType.SupabaseAuth || message.msg_type === MessageType.Remix;
}

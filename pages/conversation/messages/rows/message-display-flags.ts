import type { ChatStatus } from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import type { ToolCallStatus } from '#contract/records/tool-call.ts';
import { statusOfCall } from '#pages/base/tool-calls/describe-tool-call.ts';
import { readCallOf, type ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { FILE_MESSAGE_TYPES } from '#pages/core/chat-constants.ts';

const KNOWN_TYPES: readonly MessageType[] = [
  MessageType.User,
  MessageType.Agent,
  MessageType.File,
  MessageType.System,
  MessageType.FileUserNotify,
  MessageType.Remix,
  MessageType.ContinueWithAgent,
  MessageType.FileUserNotifySidebar,
  MessageType.AgentMessageChunk,
];

interface MessageAround {
  readonly message: ChatMessage;
  readonly parentCall?: ToolCallViewData;
  readonly chatStatus?: ChatStatus;
  readonly hasPanel?: boolean;
}

/** How a message is drawn. */
export interface MessageDisplayFlags {
  readonly type: MessageType;
  readonly call?: ToolCallViewData;
  readonly isKnownMsg: boolean;
  readonly shouldShowFile: boolean;
  readonly isSent: boolean;
  /** A step of a list of tasks: only the newest is open. */
  readonly isCombineBlock: boolean;
  readonly isCurrentAgent: boolean;
  readonly canClickMessage: boolean;
  readonly shouldShowToolCall: boolean;
  readonly status: ToolCallStatus;
}

export function messageDisplayFlags(around: MessageAround): MessageDisplayFlags {
  const { message, parentCall, chatStatus, hasPanel = false } = around;
  const { msg_type: type } = message;
  const call = readCallOf(message);
  return {
    type,
    call,
    isKnownMsg: KNOWN_TYPES.includes(type),
    shouldShowFile: FILE_MESSAGE_TYPES.includes(type),
    isSent: type === MessageType.User,
    isCombineBlock: parentCall?.group === 'taskList',
    isCurrentAgent: Boolean(call?.isAgent),
    canClickMessage: hasPanel && Boolean(call?.hasDetails),
    shouldShowToolCall: type !== MessageType.User && call?.isHidden === false,
    status: statusOfCall(message, chatStatus),
  };
}

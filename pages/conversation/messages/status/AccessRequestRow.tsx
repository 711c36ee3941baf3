import { ChatStatus } from '#contract/records/chat.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { resolveToolCallName } from '#pages/base/tool-calls/describe-tool-call.ts';
import { readToolCall } from '#pages/base/tool-calls/read-tool-call.ts';
import { tIn } from '#pages/base/translate.ts';
import { SupabaseModalScope } from '#pages/agent-setup/project/access-requests.ts';
import { useChatIdContext } from '#pages/content/chat-surroundings.ts';
import { StepChip } from '#pages/content/steps/StepChip.tsx';
import { IDLE_CHAT_STATUSES } from '#pages/core/chat-constants.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { KeyIcon } from '#pages/icons/app-icons.tsx';
import { accessAskedFor, useOpenAccessRequest } from './access-request.ts';

interface AccessRequestRowProps {
  readonly data: ChatMessage;
  readonly language?: string;
}

/** A step in which the agent asked for secret keys or for a database. The one that is still open has a card instead. */
export function AccessRequestRow({ data, language }: AccessRequestRowProps) {
  const call = readToolCall(data.tool_call);
  const chatId = useChatIdContext() ?? 0;
  // What is set up is told to the open chat; in a trial beside it there is nothing to open.
  const isOfOpenChat = useAppSelector(({ history }) => history.currentChatId === chatId);
  const status = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.chat_status);
  const isOpen = useOpenAccessRequest()?.msg_id === data.msg_id;
  const asked = accessAskedFor(data);
  if (!call || !asked || isOpen) return null;

  const isSecret = asked === 'secrets';
  const isRenewal = call.type === ToolType.ToolAskForRefreshSupabaseToken;
  const name = isSecret
    ? resolveToolCallName(call, language)
    : tIn(language, isRenewal ? 'supabase_reconnect' : 'supabase_integration');
  const open = () => {
    if (isSecret) openDialog('secrets', { chatId, disabled: true, message: data });
    else {
      const disabled = !IDLE_CHAT_STATUSES.includes(status ?? ChatStatus.Generating);
      openDialog('database', { type: SupabaseModalScope.Chat, chatId, disabled });
    }
  };
  const hasFailed = call.status === ToolCallStatus.Failed;
  const mayOpen = isOfOpenChat && !hasFailed;
  return (
    <StepChip
      icon={<KeyIcon />}
      title={name}
      status={hasFailed ? ToolCallStatus.Failed : undefined}
      onClick={mayOpen ? open : undefined}
    />
  );
}

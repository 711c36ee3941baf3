import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';
import { FILE_MESSAGE_TYPES } from '#pages/core/chat-constants.ts';
import { DEPLOY_URL_KEY } from '#pages/core/deliverables.ts';
import { appStore } from '#pages/core/store/app-store.ts';

export interface StudioMessageChoice {
  readonly message: ChatMessage;
  /** The tab that shows it; absent when the caller's own test chose the message. */
  readonly key?: StudioTab;
}

/** The newest message that the panel beside the chat can show, or that passes the caller's test. */
export function findStudioMessage(
  messages: readonly ChatMessage[],
  predicate?: (message: ChatMessage) => boolean,
): StudioMessageChoice | undefined {
  const choose = predicate ? (message: ChatMessage) => predicate(message) && { message } : chooseTab;
  let newest: StudioMessageChoice | undefined;
  // The list is nearly in order, so that from its end few messages need the test.
  for (let index = messages.length - 1; index >= 0; index -= 1) {
    const message = messages[index];
    if (!message || (newest && message.timestamp < newest.message.timestamp)) continue;
    newest = choose(message) || newest;
  }
  return newest;
}

function chooseTab(message: ChatMessage): StudioMessageChoice | undefined {
  if (FILE_MESSAGE_TYPES.includes(message.msg_type) && isShownResult(message)) {
    return { key: StudioTab.files, message };
  }
  const hasDetails = message.msg_type === MessageType.Remix || isShownStep(message);
  return hasDetails ? { key: StudioTab.default, message } : undefined;
}

/** Whether it has brought what a task was for. */
export function isShownResult({ msg_id: id, msg_type: type, attachments = [] }: ChatMessage): boolean {
  // A copied project begins with its website.
  if (type === MessageType.Remix) return true;
  if (!FILE_MESSAGE_TYPES.includes(type)) return false;
  const { chatHistoryMap, currentChatId } = appStore.getState().history;
  const websites = Object.values(chatHistoryMap[currentChatId ?? 0]?.chat_websites ?? {});
  return (
    websites.some((website) => website.msg_id === id) ||
    attachments.some(({ file }) => file.file_name !== `${DEPLOY_URL_KEY}.txt`)
  );
}

const isFilled = (value: unknown) =>
  typeof value === 'string' ? value !== '' : Object.keys((value as object | null | undefined) ?? {}).length > 0;

/** Whether it is a step of the agent with something to show. */
export function isShownStep(message: ChatMessage): boolean {
  const data = readCallOf(message);
  if (!data?.hasDetails || data.isHidden || message.msg_type === MessageType.User) return false;
  const { tool_call_args: args, tool_call_result_data: result } = data.call;
  return Boolean(message.attachments?.length) || isFilled(args) || isFilled(result);
}

import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { statusOfCall } from '#pages/base/tool-calls/describe-tool-call.ts';
import { readToolCall, type ToolCallViewData } from '#pages/base/tool-calls/read-tool-call.ts';
import { isShownResult, isShownStep } from '#pages/chat/results/studio-message.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { GrowingArguments } from './growing-arguments.ts';

export interface ShownStep {
  readonly data: ToolCallViewData;
  /** The agent still writes the call. */
  readonly isGrowing: boolean;
}

/** The newest step, as far as it has come, or what the task has brought. Until there is something new, the old stays. */
export function selectCurrentWork(): (state: AppState) => ShownStep | ChatMessage | undefined {
  const read = stepReader();
  let shown: ShownStep | undefined;
  return ({ history }) => {
    // In the order in which they began: of steps that go on side by side one stays in view.
    const message = history.chatMessageHistory.findLast((each) => isShownStep(each) || isShownResult(each));
    if (message && isShownResult(message)) return message;
    const step = message && read(message, statusOfChat(history));
    const isEmpty = step?.isGrowing && Object.keys(step.data.args).length === 0;
    if (!shown || !isEmpty) shown = step;
    return shown;
  };
}

/** The step that the user picked, as it is now. One query of a search is a record of its own and stays as it is. */
export function selectPickedStep(): (state: AppState) => ShownStep | undefined {
  const read = stepReader();
  return ({ history }) => {
    const { selectedChatMessage: picked, chatMessageHistory: messages } = history;
    const present = picked && messages.findLast(({ msg_id: id }) => id === picked.msg_id);
    const isSame = present?.tool_call?.tool_call_id === picked?.tool_call?.tool_call_id;
    const message = isSame ? present : picked;
    return message ? read(message, statusOfChat(history)) : undefined;
  };
}

const statusOfChat = ({ chatHistoryMap, currentChatId }: AppState['history']) =>
  chatHistoryMap[currentChatId ?? 0]?.chat_status;

/** Reads a step anew only when something about it has changed. */
function stepReader() {
  const growing = new GrowingArguments();
  let known: { readonly message: ChatMessage; readonly status: ToolCallStatus; readonly step?: ShownStep } | undefined;

  return (message: ChatMessage, chatStatus: ReturnType<typeof statusOfChat>): ShownStep | undefined => {
    const status = statusOfCall(message, chatStatus);
    if (known?.message !== message || known.status !== status) {
      known = { message, status, step: readStep(message, status, growing) };
    }
    return known.step;
  };
}

function readStep(message: ChatMessage, status: ToolCallStatus, growing: GrowingArguments): ShownStep | undefined {
  if (!message.tool_call) return undefined;
  const call = { ...message.tool_call, tool_call_status: status };
  if (message.msg_type !== MessageType.AgentMessageChunk) {
    const data = readToolCall(call);
    return data && { data, isGrowing: false };
  }
  const written = growing.read(message.tool_call);
  const data = readToolCall({ ...call, tool_call_args: { ...written?.args } });
  return data && { data, isGrowing: !written?.isWhole && status === ToolCallStatus.Start };
}

import { AgentEventType } from '#contract/records/agent-event.ts';
import { ChatStatus, ChatType } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { asyncAddChatMessageHistory } from '#pages/chat/history/pushed-messages.ts';
import { done } from '#pages/core/api/done.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { appStore } from '#pages/core/store/app-store.ts';

/** Turns a quick chat into a task of the agent, which goes on with what was found out. */
export async function continueWithAgent(chat_id: number): Promise<void> {
  const { dispatch } = appStore;
  if (appStore.getState().history.chatHistoryMap[chat_id]?.isContinueLoading) return;
  // The agent's first words may be here before the answer, and belong below the notice.
  const timestamp = Date.now();
  dispatch(historyActions.setIsContinueLoading({ chat_id, loading: true }));
  const asked = chatApi.continueChatWithAgent({ origin_chat_id: chat_id });
  if (await done(asked, 'continue_chat_with_agent_failed')) {
    const chat_type = ChatType.Agent;
    dispatch(historyActions.updateChatStatus({ chat_id, status: ChatStatus.Generating, chat_type }));
    const chat_message = { msg_id: timestamp, timestamp, msg_type: MessageType.ContinueWithAgent, msg_content: '' };
    dispatch(asyncAddChatMessageHistory({ type: AgentEventType.AgentMessage, chat_id, chat_message }));
    if (appStore.getState().history.currentChatId === chat_id) dispatch(historyActions.setChatType(chat_type));
  }
  dispatch(historyActions.setIsContinueLoading({ chat_id, loading: false }));
}

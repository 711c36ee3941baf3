import {
  type AgentNotifyData,
  type AgentStatusInfo,
  AgentEventType,
  AgentNotifyType,
} from '#contract/records/agent-event.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import type { ChatMessage, ChatMessageChunk } from '#contract/records/message.ts';
import type { PushChannel } from '../server/push-channel.ts';
import type { ChatStore, NewMessage } from '../store/chat-store.ts';

/** What happens in a chat: each change is stored first and then told to every page. */
export class ChatFeed {
  readonly chats: ChatStore;
  readonly #channel: PushChannel;

  constructor(chats: ChatStore, channel: PushChannel) {
    this.chats = chats;
    this.#channel = channel;
  }

  status(chatId: number, status: ChatStatus, more: Omit<AgentStatusInfo, 'status'> = {}): void {
    const { status_end_timestamp: end = this.chats.now(), ...reasons } = more;
    const { is_cron_chat: isScheduled, shown } = this.chats.find(chatId) ?? {};
    // Nobody watches a scheduled run that has not been opened: that it ends, fails or waits is news.
    const unread = status !== ChatStatus.Generating && isScheduled && !shown ? { unread: true } : {};
    this.chats.update(chatId, { chat_status: status, chat_status_end_timestamp: end, ...reasons, ...unread });
    this.#channel.push({
      type: AgentEventType.AgentStatus,
      chat_id: chatId,
      status_info: { status, status_end_timestamp: end, ...reasons },
    });
  }

  message(chatId: number, fields: NewMessage): ChatMessage {
    const message = this.chats.addMessage(chatId, fields);
    this.complete(message);
    return message;
  }

  /** The final form of a message that pages may know from its chunks. */
  complete(message: ChatMessage): void {
    this.chats.saveMessage(message);
    this.#channel.push({ type: AgentEventType.AgentMessage, chat_id: message.chat_id, chat_message: message });
  }

  /** The state of a message that is still being written. It reaches the database when it is complete. */
  chunk(message: ChatMessage, index: number, finish: boolean): void {
    this.chats.keepDraft(message);
    const chunk: ChatMessageChunk = {
      msg_id: message.msg_id,
      parent_msg_id: message.parent_msg_id,
      msg_content: message.msg_content,
      timestamp: message.timestamp,
      chunk_index: index,
      finish,
      thinking_content: message.thinking_content,
      thinking_duration_ms: message.thinking_duration_ms,
      search_results: message.search_results,
      tool_calls: message.tool_call && [message.tool_call],
    };
    this.#channel.push({ type: AgentEventType.AgentMessageChunk, chat_id: message.chat_id, chat_message_chunk: chunk });
  }

  notify(chatId: number, data: AgentNotifyData): void {
    const { storage_status, context_status } = data;
    if (storage_status !== undefined) this.chats.update(chatId, { storage_status });
    if (context_status !== undefined) this.chats.update(chatId, { context_status });
    this.#channel.push({ type: AgentEventType.AgentNotify, chat_id: chatId, agent_notify_data: data });
  }

  title(chatId: number, title: string): void {
    this.chats.update(chatId, { chat_title: title });
    this.notify(chatId, { type: AgentNotifyType.DataHotUpdate, message: JSON.stringify({ title }) });
  }

  removeMessages(chatId: number, ids: number[]): void {
    this.chats.removeMessages(ids);
    this.notify(chatId, { type: AgentNotifyType.DeleteChunkMessage, msg_ids: ids });
  }
}

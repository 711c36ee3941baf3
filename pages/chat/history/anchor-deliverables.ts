import { ToolType } from '#contract/records/tool-type.ts';
import type { ChatMessage } from '#contract/records/message.ts';
import { recordsOf } from '#pages/base/read-fields.ts';
import { readCallOf } from '#pages/base/tool-calls/read-tool-call.ts';
import { FILE_MESSAGE_TYPES } from '#pages/core/chat-constants.ts';
import type { HistoryState } from './history-slice.ts';
import { byTime } from './message-list.ts';

interface KeyFile {
  readonly file_path?: string;
  readonly is_final_report?: boolean;
}

/**
 * Finds out, after every change of the open chat's messages, which attachments are final reports and which message
 * each website of the chat belongs to.
 */
export function anchorDeliverables(state: Readonly<HistoryState>): Readonly<HistoryState> {
  if (!state.currentChatId) return state;
  const files = state.chatMessageHistory.filter(({ msg_type: type }) => FILE_MESSAGE_TYPES.includes(type));
  files.sort(byTime);
  return anchorWebsites(markFinalReports(state, files), files);
}

/** What was made at a time is delivered by the first file message after it, or else by the last one. */
const delivering = (files: readonly ChatMessage[], time: number) =>
  files.find(({ timestamp }) => (timestamp || 0) > time) ?? files.at(-1);

function markFinalReports(state: Readonly<HistoryState>, files: readonly ChatMessage[]): Readonly<HistoryState> {
  if (files.length === 0) return state;
  const marked = new Map<number, ChatMessage>();
  const tasksDone = state.chatMessageHistory.filter((message) => readCallOf(message)?.type === ToolType.TaskDone);
  for (const taskDone of tasksDone.sort(byTime)) {
    const anchor = delivering(files, taskDone.timestamp || 0);
    if (!anchor) continue;
    const message = marked.get(anchor.msg_id) ?? anchor;
    const withReports = withFinalReports(message, keyFilesOf(taskDone));
    if (withReports !== message) marked.set(anchor.msg_id, withReports);
  }
  if (marked.size === 0) return state;
  const chatMessageHistory = state.chatMessageHistory.map((message) => marked.get(message.msg_id) ?? message);
  return { ...state, chatMessageHistory };
}

const keyFilesOf = (message: ChatMessage): readonly KeyFile[] => recordsOf(readCallOf(message)?.result.key_files);

function withFinalReports(message: ChatMessage, keyFiles: readonly KeyFile[]): ChatMessage {
  let hasChanged = false;
  const attachments = message.attachments?.map((attachment) => {
    const keyFile = keyFiles.find(({ file_path: path }) => path === attachment.file?.file_name);
    if (!keyFile || keyFile.is_final_report === attachment.file.is_final_report) return attachment;
    hasChanged = true;
    return { ...attachment, file: { ...attachment.file, is_final_report: keyFile.is_final_report } };
  });
  return hasChanged ? { ...message, attachments } : message;
}

function anchorWebsites(state: Readonly<HistoryState>, files: readonly ChatMessage[]): Readonly<HistoryState> {
  const chatId = state.currentChatId ?? 0;
  const chat = state.chatHistoryMap[chatId];
  const websites = Object.values(chat?.chat_websites ?? {});
  const anchored = websites.flatMap((website) => {
    if (!website.create_timestamp) return [];
    const messageId = delivering(files, website.create_timestamp)?.msg_id ?? website.msg_id;
    return messageId === website.msg_id ? website : { ...website, msg_id: messageId };
  });
  if (!chat || (anchored.length === websites.length && anchored.every((website, index) => website === websites[index])))
    return state;
  const chat_websites = Object.fromEntries(anchored.map((website) => [website.website_id, website]));
  return { ...state, chatHistoryMap: { ...state.chatHistoryMap, [chatId]: { ...chat, chat_websites } } };
}

import { ChatStatus } from '#contract/records/chat.ts';
import type { Answer } from '#pages/core/api/agent-operation.ts';
import { chatApi, type ChatDetail } from '#pages/core/api/chat.ts';
import type { RequestOptions } from '#pages/core/api/send-request.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import type { ChatRecord, HistoryState } from './history-slice.ts';

export interface FetchedChat {
  readonly hasMessages: boolean;
  readonly answer: Answer<ChatDetail>;
  /** What the page knew when it asked: whatever has changed since is newer than the answer. */
  readonly asked: Readonly<HistoryState>;
  readonly time: number;
}

type Request = Parameters<typeof chatApi.getChatDetail>[0];

export async function fetchChat(request: Request, options?: RequestOptions): Promise<FetchedChat> {
  const { history: asked } = appStore.getState();
  const answer = await chatApi.getChatDetail({ ...request, desc: true }, options);
  return { hasMessages: request.size !== 0, answer, asked, time: performance.now() };
}

const endOf = (chat?: ChatRecord) => chat?.chat_status_end_timestamp;

/** The page that a click leads to is there within a moment. What is older was meant for one that never came. */
const FRESH_MS = 2000;

let passedOn: FetchedChat | undefined;

/** Who had to look into a chat to find its page passes the answer on, so that the page doesn't ask again. */
export function passOn(chat: FetchedChat | undefined): void {
  passedOn = chat;
}

/**
 * Whoever opens a chat takes what was passed on, be it for this chat or not. Of a chat whose agent works, or has worked
 * since, it may lack a message or a call: nobody here has followed it meanwhile.
 */
export function takePassedOn(chatId: number): FetchedChat | undefined {
  const fetched = passedOn;
  passedOn = undefined;
  const chat = fetched?.answer.chat;
  if (!fetched?.hasMessages || chat?.chat_id !== chatId || performance.now() - fetched.time > FRESH_MS)
    return undefined;
  const [before, now] = [fetched.asked, appStore.getState().history].map((history) => history.chatHistoryMap[chatId]);
  const hasWorked = before?.chat_status !== now?.chat_status || endOf(before) !== endOf(now);
  return hasWorked || chat.chat_status === ChatStatus.Generating ? undefined : fetched;
}

import { ChatStatus } from '#contract/records/chat.ts';
import type { Answer } from '#pages/core/api/agent-operation.ts';
import { chatApi, type ChatDetail } from '#pages/core/api/chat.ts';
import type { RequestOptions } from '#pages/core/api/send-request.ts';
import { pushConnection } from '#pages/core/push/push-connection.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import type { ChatRecord, HistoryState } from './history-slice.ts';

export interface FetchedChat {
  readonly hasMessages: boolean;
  readonly answer: Answer<ChatDetail>;
  /** What the page knew when it asked: whatever has changed since is newer than the answer. */
  readonly asked: Readonly<HistoryState>;
  readonly askedAt: number;
  readonly answeredAt: number;
}

type Request = Parameters<typeof chatApi.getChatDetail>[0];

export async function fetchChat(request: Request, options?: RequestOptions): Promise<FetchedChat> {
  const { history: asked } = appStore.getState();
  const askedAt = performance.now();
  const answer = await chatApi.getChatDetail({ ...request, desc: true }, options);
  return { hasMessages: request.size !== 0, answer, asked, askedAt, answeredAt: performance.now() };
}

const endOf = (chat?: ChatRecord) => chat?.chat_status_end_timestamp;

/** The page that a click leads to is there within a moment. An older answer was meant for one that never came. */
const FRESH_MS = 2000;

let passedOn: FetchedChat | undefined;

/** For code that had to look into a chat to find its page: with the answer at hand, the page doesn't ask again. */
export function passOn(chat: FetchedChat | undefined): void {
  passedOn = chat;
}

/** When something was last pushed for a chat, be it shown here or not. */
const pushedAt = new Map<number, number>();

export const notePushed = (chatId: number): void => void pushedAt.set(chatId, performance.now());

/**
 * Whoever opens a chat takes what was passed on, be it for this chat or not. It is complete if nothing has come for the
 * chat since it was asked for: until now nobody here has kept that. Only chunks come unheard, and the next one says all.
 */
export function takePassedOn(chatId: number): FetchedChat | undefined {
  const fetched = passedOn;
  passedOn = undefined;
  const chat = fetched?.answer.chat;
  if (!fetched?.hasMessages || chat?.chat_id !== chatId || performance.now() - fetched.answeredAt > FRESH_MS)
    return undefined;
  const [before, now] = [fetched.asked, appStore.getState().history].map((history) => history.chatHistoryMap[chatId]);
  const hasWorked = before?.chat_status !== now?.chat_status || endOf(before) !== endOf(now);
  const isWorking = chat.chat_status === ChatStatus.Generating;
  const mayLack = isWorking && !pushConnection.hasHeardSince(fetched.askedAt);
  return hasWorked || mayLack || (pushedAt.get(chatId) ?? 0) >= fetched.askedAt ? undefined : fetched;
}

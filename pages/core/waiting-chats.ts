import { useSyncExternalStore } from 'react';

/**
 * Tasks whose agent waits for the user's answer in some page of this machine, by the first chat of each. Every page
 * tells the others of its own; the tab strip and the lists of tasks mark them.
 */
const pageId = crypto.randomUUID();
const byPage = new Map<string, readonly number[]>();
const listeners = new Set<() => void>();
let waiting: ReadonlySet<number> = new Set();
let channel: BroadcastChannel | undefined;

type Message = { readonly page: string; readonly chats: readonly number[] } | 'who waits?';

function openChannel(): BroadcastChannel {
  if (channel) return channel;
  channel = new BroadcastChannel('waiting-chats');
  channel.addEventListener('message', ({ data }: MessageEvent<Message>) => {
    if (data === 'who waits?') tellOthers();
    else note(data.page, data.chats);
  });
  channel.postMessage('who waits?');
  globalThis.addEventListener?.('pagehide', () => channel?.postMessage({ page: pageId, chats: [] }));
  return channel;
}

const tellOthers = () => openChannel().postMessage({ page: pageId, chats: byPage.get(pageId) ?? [] });

function note(page: string, chats: readonly number[]): void {
  byPage.set(page, chats);
  waiting = new Set([...byPage.values()].flat());
  for (const listener of listeners) listener();
}

export function setWaitingChats(chats: readonly number[]): void {
  note(pageId, chats);
  tellOthers();
}

function subscribe(listener: () => void): () => void {
  openChannel();
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export const useWaitingChats = (): ReadonlySet<number> => useSyncExternalStore(subscribe, () => waiting);

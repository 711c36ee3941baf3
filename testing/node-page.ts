import { vi } from 'vitest';
import { type Opening, openWorkerSocket } from '#pages/core/push/worker-socket.ts';
import type { SuppliedReducers } from '#pages/core/store/make-store.ts';
import type { BrowserState } from '#pages/tools/browser/browser-slice.ts';
import type { HistoryState } from '#pages/chat/history/history-slice.ts';
import type { StreamState } from '#pages/chat/streaming/stream-slice.ts';

// What tests in Node need of a page, as far as code without views asks for it.

function createStorage(): Storage {
  const entries = new Map<string, string>();
  return {
    get length() {
      return entries.size;
    },
    key: (index) => [...entries.keys()][index] ?? null,
    getItem: (key) => entries.get(key) ?? null,
    setItem: (key, value) => void entries.set(key, value),
    removeItem: (key) => void entries.delete(key),
    clear: () => entries.clear(),
  };
}

/** The worker of the push channel, in place: with the test's own `WebSocket`. */
class WorkerInPlace extends EventTarget {
  postMessage(opening: Opening, [page]: [MessagePort]): void {
    openWorkerSocket(opening, page);
  }
}

/** Opens a page with the given bridge and empty storage. Answers its window, which passes events on. */
export function openNodePage(bridge: object, address = 'app://./'): EventTarget {
  const pageWindow = new EventTarget();
  const globals = {
    ...bridge,
    Worker: WorkerInPlace,
    localStorage: createStorage(),
    sessionStorage: createStorage(),
    location: new URL(address),
    screen: { width: 1440, height: 900 },
    document: Object.assign(new EventTarget(), {
      visibilityState: 'visible',
      hasFocus: () => true,
      documentElement: { toggleAttribute: () => {} },
    }),
    addEventListener: pageWindow.addEventListener.bind(pageWindow),
    removeEventListener: pageWindow.removeEventListener.bind(pageWindow),
  };
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  return pageWindow;
}

/** Stand in for the slices of higher floors: their state stays as it is given. */
export const idleReducers: SuppliedReducers = {
  history: (state = { chatHistoryMap: {}, currentChatId: null } as unknown as HistoryState) => state,
  stream: (state: StreamState = { streamMessages: {}, typewriterStatus: {} }) => state,
  browser: (state = { viewState: {} } as BrowserState) => state,
};

import { APP_ID, BIZ_ID } from '#contract/client-identity.ts';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import { PUSH_PATH } from '#contract/records/packet.ts';
import { buildPublicParams } from '../api/public-parameters.ts';
import { userServiceApi } from '../api/users.ts';
import { serviceSettings } from '../service-settings.ts';
import { getTabDeviceId } from '../sign-in/device-ids.ts';
import { getToken } from '../sign-in/token-storage.ts';
import { appStore } from '../store/app-store.ts';
import { noteConnection } from './connection-state.ts';
import { followedChats } from './followed-chats.ts';
import { PageSocket } from './page-socket.ts';

/** A screen that needs the channel. Several screens can give the same function: it is called once. */
export interface PushListener {
  readonly onEvent: (event: AgentEvent) => void;
  /** After every opening: what was pushed before it must be asked for. */
  readonly onOpen?: () => void;
}

/** A screen that follows another takes over the open channel. */
const CLOSING_DELAY_MS = 1000;
const RECONNECT_DELAYS_MS = [1000, 2000, 4000, 8000, 16_000, 32_000];
const STEADY_DELAY_MS = 30_000;

/**
 * The one push channel of a page. It is open while a signed-in screen needs it, and comes back by itself after every
 * loss; nobody else opens or closes sockets.
 */
export class PushConnection {
  readonly #listeners = new Set<PushListener>();
  #socket: PageSocket | undefined;
  #followed: readonly number[] = [];
  #stopFollowing: (() => void) | undefined;
  #stopWaking: (() => void) | undefined;
  #openedAt = Infinity;
  #attempts = 0;
  #reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  #closeTimer: ReturnType<typeof setTimeout> | undefined;

  isConnected(): boolean {
    return this.#socket?.isOpen ?? false;
  }

  /** Whether everything that was pushed since then has come here. */
  hasHeardSince(time: number): boolean {
    return this.isConnected() && this.#openedAt < time;
  }

  /** Keeps the channel open until the returned function is called. */
  hold(listener: PushListener): () => void {
    clearTimeout(this.#closeTimer);
    if (this.#listeners.size === 0) {
      addEventListener('online', this.#restart);
      document.addEventListener('visibilitychange', this.#showUp);
      addEventListener('focus', this.#showUp); // a tab isn't told when its window can be seen again
      this.#stopWaking = desktopAPI.onWakeUp(this.#wakeUp);
      this.#stopFollowing = appStore.subscribe(this.#follow);
      this.#follow();
    }
    this.#listeners.add(listener);
    if (!this.#socket) this.#restart();
    return () => {
      if (!this.#listeners.delete(listener) || this.#listeners.size > 0) return;
      removeEventListener('online', this.#restart);
      document.removeEventListener('visibilitychange', this.#showUp);
      removeEventListener('focus', this.#showUp);
      this.#stopWaking?.();
      this.#stopFollowing?.();
      this.#closeTimer = setTimeout(() => this.#drop(), CLOSING_DELAY_MS);
    };
  }

  readonly #showUp = (): void => {
    if (document.visibilityState === 'visible' && !this.#socket) this.#restart();
  };

  readonly #wakeUp = (): void => {
    if (this.#socket) this.#socket.checkAfterSleep();
    else this.#restart();
  };

  readonly #follow = (): void => {
    const chats = followedChats(appStore.getState());
    if (chats.join() === this.#followed.join()) return;
    this.#followed = chats;
    this.#socket?.follow(chats);
  };

  /** Starts at once and from the first delay; an old socket may have died with the network without saying so. */
  readonly #restart = (): void => {
    this.#attempts = 0;
    this.#connect();
  };

  #drop(): void {
    clearTimeout(this.#reconnectTimer);
    this.#socket?.close();
    this.#socket = undefined;
  }

  #connect(): void {
    this.#drop();
    const token = getToken();
    if (!token) return;
    this.#socket = new PageSocket(
      { address: pushAddress(token), chats: this.#followed },
      {
        onOpen: () => {
          this.#attempts = 0;
          this.#openedAt = performance.now();
          noteConnection(true);
          for (const onOpen of new Set([...this.#listeners].map((listener) => listener.onOpen))) onOpen?.();
        },
        onEvent: (event) => {
          for (const onEvent of new Set([...this.#listeners].map((listener) => listener.onEvent))) onEvent(event);
        },
        onLost: () => this.#reconnectLater(),
      },
    );
  }

  #reconnectLater(): void {
    noteConnection(false);
    this.#drop();
    // Only the answer to a request tells that the session has ended. The sign-in window comes up then: not before those who
    // are busy elsewhere.
    if (this.#attempts > 0 && document.hasFocus()) userServiceApi.fetchUserInfo({ showToast: false }).catch(() => {});
    const delay = RECONNECT_DELAYS_MS[this.#attempts] ?? STEADY_DELAY_MS;
    this.#attempts += 1;
    this.#reconnectTimer = setTimeout(() => this.#connect(), delay);
  }
}

export const pushConnection = new PushConnection();

/** The service reads the values as they stand. Every connection is a device of its own. */
function pushAddress(token: string): string {
  const { user_id } = buildPublicParams(0);
  const identity = `token=${token}&user_id=${user_id}&device_id=${getTabDeviceId(true)}`;
  return `${serviceSettings().pushOrigin}${PUSH_PATH}?app_id=${APP_ID}&biz_id=${BIZ_ID}&${identity}`;
}

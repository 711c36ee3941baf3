import type { AgentEvent } from '#contract/records/agent-event.ts';
import { PING_COMMAND, PUSH_PATH } from '#contract/records/packet.ts';
import { buildPublicParams } from '../api/public-parameters.ts';
import { APP_ID, BIZ_ID } from '../client-identity.ts';
import { serviceSettings } from '../service-settings.ts';
import { getTabDeviceId } from '../sign-in/device-ids.ts';
import { getToken } from '../sign-in/token-storage.ts';
import { EventReader } from './event-reader.ts';

/** A screen that needs the channel. Several screens can give the same function: it is called once. */
export interface PushListener {
  readonly onEvent: (event: AgentEvent) => void;
  /** After every opening: what was pushed before it must be asked for. */
  readonly onOpen?: () => void;
}

const PING_INTERVAL_MS = 30_000;
/** Without it an attempt made during an outage can outlast the outage by minutes. */
const OPENING_LIMIT_MS = 15_000;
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
  #socket: WebSocket | undefined;
  #attempts = 0;
  #reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  #closeTimer: ReturnType<typeof setTimeout> | undefined;

  isConnected(): boolean {
    return this.#socket?.readyState === WebSocket.OPEN;
  }

  /** Keeps the channel open until the returned function is called. */
  hold(listener: PushListener): () => void {
    clearTimeout(this.#closeTimer);
    if (this.#listeners.size === 0) {
      addEventListener('online', this.#restart);
      document.addEventListener('visibilitychange', this.#wakeUp);
    }
    this.#listeners.add(listener);
    if (!this.#socket) this.#restart();
    return () => {
      if (!this.#listeners.delete(listener) || this.#listeners.size > 0) return;
      removeEventListener('online', this.#restart);
      document.removeEventListener('visibilitychange', this.#wakeUp);
      this.#closeTimer = setTimeout(() => this.#drop(), CLOSING_DELAY_MS);
    };
  }

  readonly #wakeUp = (): void => {
    if (document.visibilityState === 'visible' && !this.#socket) this.#restart();
  };

  /** Starts at once and from the first delay; an old socket may have died with the network without saying so. */
  readonly #restart = (): void => {
    this.#attempts = 0;
    this.#connect();
  };

  #drop(): void {
    clearTimeout(this.#reconnectTimer);
    const socket = this.#socket;
    this.#socket = undefined;
    socket?.close();
  }

  #connect(): void {
    this.#drop();
    const token = getToken();
    if (!token) return;

    const socket = new WebSocket(pushAddress(token));
    socket.binaryType = 'arraybuffer';
    this.#socket = socket;
    // What a dropped socket still says is no longer news.
    const isCurrent = () => this.#socket === socket;
    const lost = () => {
      clearTimeout(openingLimit);
      clearInterval(ping);
      if (isCurrent()) this.#reconnectLater();
    };
    const openingLimit = setTimeout(lost, OPENING_LIMIT_MS);
    let ping: ReturnType<typeof setInterval> | undefined;
    // Counts from the first answer on, so that a service that answers no pings is left in peace.
    let unansweredPings = Number.NEGATIVE_INFINITY;

    socket.addEventListener('open', () => {
      clearTimeout(openingLimit);
      if (!isCurrent()) return;
      this.#attempts = 0;
      ping = setInterval(() => {
        // After a sleep, or behind a router that has forgotten it, a dead connection looks open for many minutes.
        if (unansweredPings > 0) return lost();
        unansweredPings += 1;
        return void sendPing(socket);
      }, PING_INTERVAL_MS);
      for (const onOpen of new Set([...this.#listeners].map((listener) => listener.onOpen))) onOpen?.();
    });
    socket.addEventListener('message', ({ data }: MessageEvent<unknown>) => {
      void readFrame(data).then((event) => {
        if (event === 'pong') unansweredPings = 0;
        if (!event || event === 'pong' || !isCurrent()) return;
        for (const onEvent of new Set([...this.#listeners].map((listener) => listener.onEvent))) onEvent(event);
      });
    });
    socket.addEventListener('close', lost);
  }

  #reconnectLater(): void {
    this.#drop();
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

let codec: Promise<typeof import('./packet-codec.ts')> | undefined;
/** Loaded with the first frame. One promise for all: imports of a module that is still loading can end in any order. */
const loadCodec = () => (codec ??= import('./packet-codec.ts'));

async function sendPing(socket: WebSocket): Promise<void> {
  try {
    const { encodePacket } = await loadCodec();
    const { user_id, device_id } = buildPublicParams(0);
    const payload = new TextEncoder().encode('ping');
    socket.send(encodePacket({ cmd: PING_COMMAND, user_id: String(user_id), device_id: String(device_id), payload }));
  } catch (error) {
    console.error('Error sending ping:', error);
  }
}

/** The event of a frame; nothing for acknowledgements and frames that cannot be read. */
async function readFrame(frame: unknown): Promise<AgentEvent | 'pong' | undefined> {
  const { decodePacket } = await loadCodec();
  try {
    if (!(frame instanceof ArrayBuffer)) throw new TypeError('Not a binary frame');
    const { cmd, payload } = decodePacket(new Uint8Array(frame));
    if (cmd === PING_COMMAND) return 'pong';
    return payload.length > 0 ? parseEvent(payload) : undefined;
  } catch (error) {
    console.error('WebSocket 消息解析失败:', error);
    return undefined;
  }
}

const reader = new EventReader();

function parseEvent(payload: Uint8Array): AgentEvent | undefined {
  try {
    return reader.read(payload);
  } catch {
    return undefined;
  }
}

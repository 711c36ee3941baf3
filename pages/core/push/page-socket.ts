import type { AgentEvent } from '#contract/records/agent-event.ts';
import { buildPublicParams } from '../api/public-parameters.ts';
import { EventTexts } from './event-texts.ts';
import type { Opening, PageOrder, SocketNews } from './worker-socket.ts';

interface SocketListener {
  readonly onOpen: () => void;
  readonly onEvent: (event: AgentEvent) => void;
  /** The connection has ended, or was never made. */
  readonly onLost: () => void;
}

const PING_INTERVAL_MS = 30_000;
const LIMIT_AFTER_SLEEP_MS = 5000;
/** Without it an attempt made during an outage can outlast the outage by minutes. */
const OPENING_LIMIT_MS = 15_000;

/** A service that has never answered a ping is left in peace. */
let answersPings = false;
let worker: Worker | undefined;

function startWorker(): Worker {
  const started = new Worker(new URL('push-worker.ts', import.meta.url), { type: 'module' });
  // One that could not be loaded never answers: the next attempt gets another.
  started.addEventListener('error', () => (worker = undefined));
  return started;
}

/** The page's end of one connection. The socket itself is in a worker, which also reads what comes. */
export class PageSocket {
  readonly #listener: SocketListener;
  readonly #port: MessagePort;
  readonly #texts = new EventTexts();
  readonly #openingLimit = setTimeout(() => this.#lose('not opened in time'), OPENING_LIMIT_MS);
  #nextPing: ReturnType<typeof setTimeout> | undefined;
  #state: 'opening' | 'open' | 'closed' = 'opening';

  constructor(opening: Opening, listener: SocketListener) {
    this.#listener = listener;
    const { port1, port2 } = new MessageChannel();
    this.#port = port1;
    port1.addEventListener('message', ({ data }: MessageEvent<SocketNews>) => this.#take(data));
    port1.start();
    worker ??= startWorker();
    worker.postMessage(opening, [port2]);
  }

  get isOpen(): boolean {
    return this.#state === 'open';
  }

  follow(chats: readonly number[]): void {
    this.#tell({ type: 'follow', chats });
  }

  /** Finds out soon whether the connection has outlived a sleep of the machine. */
  checkAfterSleep(): void {
    if (this.isOpen) this.#ping(LIMIT_AFTER_SLEEP_MS);
  }

  close(): void {
    this.#state = 'closed';
    clearTimeout(this.#openingLimit);
    clearTimeout(this.#nextPing);
    this.#tell({ type: 'close' });
    this.#port.close();
  }

  #tell(order: PageOrder): void {
    this.#port.postMessage(order);
  }

  #lose(reason: string): void {
    if (this.#state === 'closed') return;
    console.error('WebSocket error:', reason);
    this.close();
    this.#listener.onLost();
  }

  #take(news: SocketNews): void {
    // What a closed socket still says is no longer news.
    if (this.#state === 'closed') return;
    if (news.type === 'open') this.#open();
    else if (news.type === 'lost') this.#lose('closed');
    else if (news.type === 'pong') this.#takePong();
    else if (news.type === 'event') this.#listener.onEvent(this.#texts.complete(news));
    else console.error('WebSocket 消息解析失败:', news.error);
  }

  #open(): void {
    this.#state = 'open';
    clearTimeout(this.#openingLimit);
    this.#ping();
    this.#listener.onOpen();
  }

  #takePong(): void {
    answersPings = true;
    clearTimeout(this.#nextPing);
    this.#nextPing = setTimeout(() => this.#ping(), PING_INTERVAL_MS);
  }

  /** After a sleep, or behind a router that has forgotten it, a dead connection looks open for many minutes. */
  #ping(limit = PING_INTERVAL_MS): void {
    clearTimeout(this.#nextPing);
    this.#nextPing = setTimeout(() => (answersPings ? this.#lose('a ping was not answered') : this.#ping()), limit);
    const { user_id, device_id } = buildPublicParams(0);
    this.#tell({ type: 'ping', user_id: String(user_id), device_id: String(device_id) });
  }
}

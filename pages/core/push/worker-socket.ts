import { PING_COMMAND } from '#contract/records/packet.ts';
import { EventReader, type ReadEvent } from './event-reader.ts';
import { decodePacket, encodePacket } from './packet-codec.ts';

/** What begins a connection. */
export interface Opening {
  readonly address: string;
  /** The page hears of what is written in these only. */
  readonly chats: readonly number[];
}

/** What the page says afterwards. Each side says that it ends: a port that closes may not be heard of on the other. */
export type PageOrder =
  | { readonly type: 'close' }
  | { readonly type: 'follow'; readonly chats: readonly number[] }
  | { readonly type: 'ping'; readonly user_id: string; readonly device_id: string };

/** What the page hears. */
export type SocketNews =
  | { readonly type: 'open' }
  | { readonly type: 'lost' }
  | { readonly type: 'pong' }
  | ({ readonly type: 'event' } & ReadEvent)
  | { readonly type: 'unreadable'; readonly error: unknown };

/** The connection was lost, or the other side went away. */
const LOST_CODES = [1006, 1001];

/** One connection of the push channel, in the page's worker. When to connect, ping and connect again the page decides. */
export function openWorkerSocket({ address, chats }: Opening, page: MessagePort): void {
  const reader = new EventReader();
  let followed = new Set<number | undefined>(chats);
  const tell = (news: SocketNews) => page.postMessage(news);

  const read = (frame: unknown): SocketNews | undefined => {
    if (!(frame instanceof ArrayBuffer)) throw new TypeError('Not a binary frame');
    const { cmd, payload } = decodePacket(new Uint8Array(frame));
    if (cmd === PING_COMMAND) return { type: 'pong' };
    try {
      const event = payload.length > 0 ? reader.read(payload, (chat) => followed.has(chat)) : undefined;
      return event && { type: 'event', ...event };
    } catch {
      return undefined;
    }
  };

  const socket = new WebSocket(address);
  socket.binaryType = 'arraybuffer';
  socket.addEventListener('open', () => tell({ type: 'open' }));
  socket.addEventListener('error', (event) => console.error('WebSocket 错误:', event));
  socket.addEventListener('close', (event) => {
    const shownAddress = address.replace(/token=[^&]*/, 'token=***');
    if (LOST_CODES.includes(event.code)) console.error('WebSocket 网络连接失败', shownAddress, event);
    tell({ type: 'lost' });
    page.close();
  });
  socket.addEventListener('message', ({ data }: MessageEvent<unknown>) => {
    try {
      const news = read(data);
      if (news) tell(news);
    } catch (error) {
      tell({ type: 'unreadable', error });
    }
  });

  page.addEventListener('message', ({ data: order }: MessageEvent<PageOrder>) => {
    if (order.type === 'close') socket.close();
    else if (order.type === 'follow') followed = new Set(order.chats);
    else socket.send(encodePacket({ cmd: PING_COMMAND, ...order, payload: new TextEncoder().encode('ping') }));
  });
  page.start();
}

import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import protobuf from 'protobufjs';
import { type WebSocket, WebSocketServer } from 'ws';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import { Command, PACKET_SCHEMA, PING_COMMAND, PUSH_PATH } from '#contract/records/packet.ts';
import { isOwnCaller } from './caller.ts';
import type { AccountStore } from '../store/account-store.ts';

interface PacketFields {
  readonly cmd: number;
  readonly payload: Uint8Array;
  readonly send_at?: number;
  readonly seq_id?: number;
}

const Packet = protobuf.parse(PACKET_SCHEMA, { keepCase: true }).root.lookupType('Packet');

/** One frame, as bytes, so that tests can also send half of it. */
export function encodePacket(cmd: number, payload: string, sequence?: number): Uint8Array {
  const fields: PacketFields = { cmd, payload: Buffer.from(payload), send_at: Date.now(), seq_id: sequence };
  return Packet.encode(Packet.fromObject(fields)).finish();
}

function readCommand(frame: Buffer): number | undefined {
  try {
    return (Packet.decode(frame) as unknown as PacketFields).cmd;
  } catch {
    return undefined;
  }
}

/** The status that refuses a connection; nothing when the page may listen. */
export function mayListen(request: IncomingMessage, accounts: AccountStore, isOut: boolean): string | undefined {
  if (isOut) return '503 Service Unavailable';
  if (!isOwnCaller(request)) return '403 Forbidden';
  const query = new URLSearchParams(request.url?.split('?')[1]);
  if (query.get('app_id') !== '3001' || query.get('biz_id') !== '3') return '400 Bad Request';
  return accounts.isSignedIn(query.get('token') ?? '') ? undefined : '401 Unauthorized';
}

/** The push channel: each page has a socket of its own, and every event goes to all of them. */
export class PushChannel {
  readonly #sockets = new Set<WebSocket>();
  readonly #server = new WebSocketServer({ noServer: true });
  #sequence = 0;

  constructor(http: Server, mayConnect: (request: IncomingMessage) => string | undefined) {
    http.on('upgrade', (request: IncomingMessage, socket: Duplex, head: Buffer) => {
      socket.on('error', () => socket.destroy());
      const refusal = request.url?.startsWith(`${PUSH_PATH}?`) ? mayConnect(request) : '404 Not Found';
      if (refusal !== undefined) return socket.end(`HTTP/1.1 ${refusal}\r\nConnection: close\r\n\r\n`);
      this.#server.handleUpgrade(request, socket, head, (page) => this.#welcome(page));
      return undefined;
    });
  }

  get connections(): number {
    return this.#sockets.size;
  }

  push(event: AgentEvent): void {
    this.#sequence += 1;
    this.pushFrame(encodePacket(Command.Business, JSON.stringify(event), this.#sequence));
  }

  /** Sends bytes as they are, also broken ones. */
  pushFrame(frame: Uint8Array): void {
    for (const socket of this.#sockets) socket.send(frame);
  }

  /** Drops every connection without a word, as a lost network does. */
  cut(): void {
    for (const socket of this.#sockets) socket.terminate();
    this.#sockets.clear();
  }

  #welcome(socket: WebSocket): void {
    this.#sockets.add(socket);
    socket.on('close', () => this.#sockets.delete(socket));
    socket.on('error', () => socket.terminate());
    socket.on('message', (data) => {
      const isPing = readCommand(data as Buffer) === PING_COMMAND;
      socket.send(isPing ? encodePacket(PING_COMMAND, 'pong') : encodePacket(Command.MsgReceivedAck, ''));
    });
    socket.send(encodePacket(Command.LoginSuccess, ''));
  }
}

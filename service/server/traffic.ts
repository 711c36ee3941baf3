import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo, Socket } from 'node:net';
import { pipeline } from 'node:stream/promises';
import { pause } from '../agent/pace.ts';
import { CONTROL_PATH, crossOriginHeaders, isOwnCaller } from './caller.ts';
import { type ReceivedRequest, receiveRequest } from './request.ts';
import { suffer, Troubles } from './troubles.ts';

const MOST_KEPT = 10_000;
const LARGE = 1_000_000;

/** An answer that a test keeps back. */
export interface HeldAnswer {
  /** When its request is here. */
  readonly arrived: Promise<void>;
  readonly letGo: () => void;
}

type Answer = (request: ReceivedRequest) => Response | Promise<Response>;

/** All requests to the service's ports: it keeps them, and can slow them down, damage their answers or cut them off. */
export class Traffic {
  readonly requests: ReceivedRequest[] = [];
  readonly troubles = new Troubles();
  /** Milliseconds that every answer waits. */
  delay = 0;
  #held: { readonly path: string; readonly arrive: () => void; readonly released: Promise<void> }[] = [];
  #outageEnds = 0;
  #isClosed = false;
  readonly #servers: Server[] = [];
  readonly #connections = new Set<Socket>();
  /** Connections over which a test controls the service: they outlive a cut. */
  readonly #controls = new WeakSet<Socket>();

  get isOut(): boolean {
    return Date.now() < this.#outageEnds;
  }

  createServer(answer: Answer, mayAsk = isOwnCaller): Server {
    const server = createServer((incoming, outgoing) => {
      if (!mayAsk(incoming)) return void outgoing.writeHead(403).end('Only this machine may ask');
      this.#receive(incoming, outgoing, answer).catch(() => outgoing.destroy());
      return undefined;
    });
    server.on('connection', (connection: Socket) => {
      this.#connections.add(connection);
      connection.once('close', () => this.#connections.delete(connection));
    });
    this.#servers.push(server);
    return server;
  }

  hold(path: string): HeldAnswer {
    const arrival = Promise.withResolvers<void>();
    const release = Promise.withResolvers<void>();
    this.#held.push({ path, arrive: arrival.resolve, released: release.promise });
    return { arrived: arrival.promise, letGo: release.resolve };
  }

  /** Drops all connections, and takes no new ones for a while. */
  cut(outage: number): void {
    this.#outageEnds = Date.now() + outage;
    for (const connection of this.#connections) if (!this.#controls.has(connection)) connection.destroy();
  }

  async close(): Promise<void> {
    this.#isClosed = true;
    const closed = this.#servers.map((server) => new Promise((done) => server.close(done)));
    for (const server of this.#servers) server.closeAllConnections();
    await Promise.all(closed);
  }

  async #receive(incoming: IncomingMessage, outgoing: ServerResponse, answer: Answer): Promise<void> {
    const isControl = incoming.url?.startsWith(CONTROL_PATH) ?? false;
    if (isControl) this.#controls.add(incoming.socket);
    else if (this.isOut) return void incoming.socket.destroy();
    const allowed = crossOriginHeaders(incoming);
    if (incoming.method === 'OPTIONS') return void outgoing.writeHead(204, allowed).end();

    const request = await receiveRequest(incoming);
    const response = isControl ? await answer(request) : await this.#pass(request, answer);
    if (!response) return undefined;
    outgoing.writeHead(response.status, { ...Object.fromEntries(response.headers), ...allowed });
    if (response.body && request.method !== 'HEAD') await pipeline(response.body, outgoing);
    else outgoing.end();
    return undefined;
  }

  async #pass(request: ReceivedRequest, answer: Answer): Promise<Response | undefined> {
    this.requests.push(request.body.length > LARGE ? { ...request, body: Buffer.alloc(0) } : request);
    if (this.requests.length > MOST_KEPT) this.requests.shift();
    if (this.delay) await pause(this.delay);
    const held = this.#held.find(({ path }) => request.path.endsWith(path));
    if (held) {
      this.#held = this.#held.filter((one) => one !== held);
      held.arrive();
      await held.released;
    }
    if (this.#isClosed) return undefined;
    const trouble = this.troubles.take(request);
    return trouble === undefined ? answer(request) : suffer(trouble, async () => answer(request));
  }
}

/** Opens a port of this machine, a free one for 0, and gives its origin. */
export async function listen(server: Server, port: number): Promise<string> {
  await new Promise<void>((listening, failed) => {
    server.once('error', failed);
    server.listen(port, '127.0.0.1', listening);
  });
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream } from 'node:stream/web';
import { APP_ORIGIN, FILE_ORIGIN, START_PAGE, toAppUrl } from './addresses.ts';
import { hostFile } from './host-files.ts';

// Any local program can reach the port. Only our own views have this cookie, and no page can read or forge it.
const guard = randomUUID();
const cookieFor = (url: string) => ({ url, name: 'guard', value: guard, httpOnly: true, sameSite: 'Strict' });
export const APP_GUARD = cookieFor(APP_ORIGIN);
export const FILE_GUARD = cookieFor(FILE_ORIGIN);

export type AnswerPage = (request: Request) => Response | Promise<Response>;

/** Serves the host page of our windows, and whatever the application answers for its own scheme. */
export async function startLoopbackServer(answerPage: AnswerPage) {
  const server = http.createServer((request, response) => {
    serve(request, response, answerPage).catch((error: unknown) => {
      // The application's handler failed, or the page has gone in the middle of it: for the page a network error
      if (!response.destroyed) console.error(`[app] ${request.method} ${request.url}:`, error);
      request.socket.destroy();
    });
  });
  server.keepAliveTimeout = 0; // Chromium keeps its connections, and one that closes under a request fails it
  server.listen(0, '127.0.0.1').unref();
  await once(server, 'listening');
  return (server.address() as AddressInfo).port;
}

async function serve(request: IncomingMessage, response: ServerResponse, answerPage: AnswerPage) {
  const { host, cookie } = request.headers;
  if (host === 'host.localhost') {
    const { headers, body } = hostFile(request.url!);
    response.writeHead(200, headers).end(body);
  } else if (request.url === START_PAGE) {
    response.writeHead(200, { 'content-type': 'text/html' }).end();
  } else if (!cookie?.includes(`guard=${guard}`) && !isForFrame(request)) {
    response.writeHead(403).end('Not for you');
  } else {
    await forward(request, response, answerPage);
  }
}

/**
 * Frames in a sandbox and on further hosts of the scheme send no cookies. Their files are nobody's secret, or have
 * addresses that nobody can guess.
 */
function isForFrame({ headers: { host }, url }: IncomingMessage) {
  return /^(?:app\.localhost\/_(?:files|diagrams)|[\w-]+\.app\.localhost)\//.test(`${host}${url}`);
}

async function forward(request: IncomingMessage, response: ServerResponse, answerPage: AnswerPage) {
  const { method = 'GET', url, headers: received } = request;
  const { cookie: _cookie, host, connection: _connection, ...headers } = received;
  const body = method === 'GET' || method === 'HEAD' ? undefined : (Readable.toWeb(request) as unknown as BodyInit);
  const init = { method, headers: headers as Record<string, string>, body, duplex: 'half' };
  const answer = await answerPage(new Request(toAppUrl(`http://${host}${url}`), init));
  if (answer.type === 'error') return void request.socket.destroy(); // Response.error(): a network error
  response.writeHead(answer.status, [...answer.headers].flat());
  if (answer.body) await pipeline(Readable.fromWeb(answer.body as ReadableStream), response);
  else response.end();
}

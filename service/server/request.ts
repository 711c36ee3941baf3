import type { IncomingMessage } from 'node:http';

/** One request as it arrived. */
export interface ReceivedRequest {
  readonly method: string;
  /** Path and query exactly as sent: the signature covers this spelling. */
  readonly url: string;
  readonly path: string;
  readonly query: URLSearchParams;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: Buffer;
  readonly receivedAt: number;
}

export async function receiveRequest(incoming: IncomingMessage): Promise<ReceivedRequest> {
  const parts: Buffer[] = [];
  for await (const part of incoming) parts.push(part as Buffer);
  const url = incoming.url ?? '/';
  const [path = '/'] = url.split('?');
  const headers: Record<string, string> = {};
  for (const [name, value] of Object.entries(incoming.headers)) headers[name] = String(value);
  return {
    method: incoming.method ?? 'GET',
    url,
    path,
    query: new URLSearchParams(url.slice(path.length)),
    headers,
    body: Buffer.concat(parts),
    receivedAt: Date.now(),
  };
}

/** The fields of a JSON body or of a web form; an empty body has none. */
export function readFields(request: ReceivedRequest): unknown {
  const text = request.body.toString();
  if (request.headers['content-type']?.startsWith('application/x-www-form-urlencoded')) {
    return Object.fromEntries(new URLSearchParams(text));
  }
  return text ? JSON.parse(text) : {};
}

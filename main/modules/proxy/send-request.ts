import { type IncomingMessage, net } from 'electron';
import { isSecretHeader } from '#main/utils/mask-secrets.ts';

export interface HttpRequest {
  readonly url: string;
  readonly method: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body?: string;
}

const MAX_REDIRECTS = 20;

const withoutSecrets = (headers: HttpRequest['headers']) =>
  Object.fromEntries(Object.entries(headers).filter(([name]) => !isSecretHeader(name)));

/**
 * Sends a request through the system's proxy and answers when status and headers are there. A redirect to another
 * origin goes on without the user's token and signatures. (The runtime's `fetch` can't be asked about redirects.)
 */
export function sendRequest(
  { url, method, headers, body }: HttpRequest,
  signal: AbortSignal,
  redirectsLeft = MAX_REDIRECTS,
): Promise<IncomingMessage> {
  return new Promise((resolve, reject) => {
    const request = net.request({ url, method, redirect: 'manual', credentials: 'include' });
    for (const [name, value] of Object.entries(headers)) request.setHeader(name, value);
    signal.addEventListener('abort', () => {
      request.abort();
      reject(signal.reason as Error);
    });
    request.on('redirect', (_status, nextMethod, nextUrl) => {
      if (new URL(nextUrl).origin === new URL(url).origin) {
        request.followRedirect();
      } else if (redirectsLeft === 0) {
        reject(new Error('Too many redirects'));
      } else {
        const nextBody = nextMethod === method ? body : undefined;
        const next = { url: nextUrl, method: nextMethod, headers: withoutSecrets(headers), body: nextBody };
        resolve(sendRequest(next, signal, redirectsLeft - 1));
      }
    });
    request.on('response', resolve);
    request.on('error', reject);
    request.end(body);
  });
}

export function readBody(response: IncomingMessage): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    const chunks: Buffer[] = [];
    response.on('data', (chunk) => chunks.push(chunk));
    response.on('end', () => resolve(Buffer.concat(chunks)));
    response.on('error', reject);
    response.on('aborted', () => reject(new Error('The connection was closed before the whole answer arrived')));
  });
}

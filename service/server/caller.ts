import type { IncomingMessage } from 'node:http';

/** Below it lies what steers the service itself. */
export const CONTROL_PATH = '/__control/';
const LOCAL_HOST = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;
const OWN_ORIGIN = /^(app:\/\/.*|https?:\/\/(([\w-]+\.)?localhost|127\.0\.0\.1|\[::1\])(:\d+)?)$/;

/**
 * Only programs and pages of this machine may speak to the service. A foreign web site in the developer's browser
 * could otherwise reach it too, and have the agent run commands.
 */
export function isOwnCaller({ headers, url = '' }: IncomingMessage): boolean {
  // Tests and scripts steer the service. Every page of this machine would be signed in there, also one of the agent's.
  const isOfPage = (headers['sec-fetch-site'] ?? 'none') !== 'none';
  if (url.startsWith(CONTROL_PATH) && isOfPage) return false;
  return LOCAL_HOST.test(headers.host ?? '') && isOwnOrigin(headers.origin);
}

/** The object-storage client names the bucket's public host whatever it connects to. It signs instead. */
export function isStorageCaller(request: IncomingMessage): boolean {
  const { authorization, origin } = request.headers;
  return isOwnCaller(request) || (authorization !== undefined && isOwnOrigin(origin));
}

const isOwnOrigin = (origin: string | undefined) => origin === undefined || OWN_ORIGIN.test(origin);

/** Lets the application's own pages read the answers. */
export function crossOriginHeaders({ headers }: IncomingMessage): Record<string, string> {
  if (!headers.origin) return {};
  return {
    'access-control-allow-origin': headers.origin,
    'access-control-allow-methods': 'GET, HEAD, POST, PUT, DELETE, OPTIONS',
    'access-control-allow-headers': headers['access-control-request-headers'] ?? '*',
    'access-control-expose-headers': 'etag, content-length, x-oss-request-id',
    'access-control-allow-private-network': 'true',
    vary: 'origin',
  };
}

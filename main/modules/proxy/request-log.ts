import type { ProxyFetchOptions, ProxyFetchResult } from '#contract/bridge/proxy.ts';
import { serviceSettings } from '#main/config/service.ts';
import { logger } from '#main/utils/logger.ts';

const QUERY_LENGTH = 80;
const REQUEST_LENGTH = 200;
const RESPONSE_LENGTH = 300;
/** Of longer bodies only the length is logged, and of longer lists the beginning. */
const READ_LENGTH = 100_000;
const LIST_LENGTH = 3;

const cut = (text: string, length: number) => (text.length > length ? `${text.slice(0, length)}...` : text);

/**
 * Texts are what users write and agents read, passwords included: "(12)" stands for one of 12 characters. What the service
 * itself says about a request is the exception.
 */
function outline(name: string, field: unknown): unknown {
  if (typeof field === 'string') return name === 'status_msg' ? field : `(${field.length})`;
  return Array.isArray(field) ? field.slice(0, LIST_LENGTH) : field;
}

function outlineRequest(body: string | undefined): string | undefined {
  if (!body) return undefined;
  try {
    if (body.length <= READ_LENGTH) return cut(JSON.stringify(JSON.parse(body), outline), REQUEST_LENGTH);
  } catch {
    // Not JSON: its length says all that may be said.
  }
  return `(${body.length})`;
}

/** Elsewhere a path can be a file's name, or the secret of a webhook. */
function describeAddress(address: string): string {
  const { origin, host, pathname, searchParams } = new URL(address);
  if (origin !== serviceSettings.apiOrigin && origin !== serviceSettings.siteOrigin) return host;
  const query = [...searchParams].map(([name, value]) => (/^\d+$/.test(value) ? `${name}=${value}` : name)).join('&');
  return host + pathname + (query && `?${query}`).slice(0, QUERY_LENGTH);
}

const describe = ({ url, method, body }: ProxyFetchOptions, startedAt: number) => ({
  msg: `[IPC Proxy] ${method || 'GET'} ${describeAddress(url)}`,
  duration: `${Date.now() - startedAt}ms`,
  request: outlineRequest(body),
});

export function logAnswer(
  options: ProxyFetchOptions,
  startedAt: number,
  requestHeaders: Record<string, string>,
  { ok, status, statusText, headers: responseHeaders, data }: ProxyFetchResult,
  size: number,
) {
  const { msg, duration, request } = describe(options, startedAt);
  logger[ok ? 'info' : 'error']({
    msg,
    duration,
    status: `${status} ${statusText}`,
    requestHeaders,
    responseHeaders,
    request,
    response: typeof data === 'string' ? `${size} bytes` : cut(JSON.stringify(data, outline), RESPONSE_LENGTH),
  });
}

export function logFailure(options: ProxyFetchOptions, startedAt: number, status: 'TIMEOUT' | 'ERROR', error: string) {
  const { msg, duration, request } = describe(options, startedAt);
  logger.error({ msg, duration, status, error, requestHeaders: options.headers, request });
}

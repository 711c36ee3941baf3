import type { ProxyFetchOptions, ProxyFetchResult } from '#contract/bridge/proxy.ts';
import { logger } from '#main/utils/logger.ts';
import { maskHeaders, maskSecrets } from '#main/utils/mask-secrets.ts';

const QUERY_LENGTH = 80;
const REQUEST_LENGTH = 200;
const RESPONSE_LENGTH = 300;
/** More than is shown, as masks shorten a text, and never the whole of a large one. */
const READ_LENGTH = 4096;

/** The beginning of a body, without its secrets; nothing for an empty one. */
function preview(body: string | Buffer | undefined, length: number): string | undefined {
  if (!body?.length) return undefined;
  const text = maskSecrets(body.slice(0, READ_LENGTH).toString());
  return text.length > length || body.length > READ_LENGTH ? `${text.slice(0, length)}...` : text;
}

function describe({ url, method, body }: ProxyFetchOptions, startedAt: number) {
  const { host, pathname, search } = new URL(url);
  return {
    msg: `[IPC Proxy] ${method || 'GET'} ${host}${pathname}${maskSecrets(search).slice(0, QUERY_LENGTH)}`,
    duration: `${Date.now() - startedAt}ms`,
    request: preview(body, REQUEST_LENGTH),
  };
}

export function logAnswer(
  options: ProxyFetchOptions,
  startedAt: number,
  requestHeaders: Record<string, string>,
  { ok, status, statusText, headers }: ProxyFetchResult,
  body: string | Buffer,
) {
  const { msg, duration, request } = describe(options, startedAt);
  logger[ok ? 'info' : 'error']({
    msg,
    duration,
    status: `${status} ${statusText}`,
    requestHeaders: maskHeaders(requestHeaders),
    responseHeaders: maskHeaders(headers),
    request,
    response: preview(body, RESPONSE_LENGTH),
  });
}

export function logFailure(options: ProxyFetchOptions, startedAt: number, status: 'TIMEOUT' | 'ERROR', error: string) {
  const { msg, duration, request } = describe(options, startedAt);
  logger.error({ msg, duration, status, error, requestHeaders: maskHeaders(options.headers ?? {}), request });
}

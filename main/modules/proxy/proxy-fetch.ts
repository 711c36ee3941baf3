import type { ProxyFetchOptions, ProxyFetchResult, ProxyResponseType } from '#contract/bridge/proxy.ts';
import { isDev, isStaging, isTest } from '#main/config/env.ts';
import { getDesktopConfig } from '#main/modules/store/settings-store.ts';
import { getStandardUserAgent } from '#main/utils/user-agent.ts';
import { logAnswer, logFailure } from './request-log.ts';
import { readBody, sendRequest } from './send-request.ts';

const DEFAULT_TIMEOUT = 120_000;
const BINARY_TYPES: readonly (ProxyResponseType | undefined)[] = ['arraybuffer', 'blob', 'stream'];

/** Names the test lane of a service that is not released yet. */
function getLaneHeaders(): Record<string, string> {
  const lane = isTest || isStaging || isDev ? getDesktopConfig().swimLaneName : undefined;
  return lane ? { lane, bedrock_lane: lane } : {};
}

/** Later headers take the place of earlier ones, however they are written. */
function mergeHeaders(...groups: (Record<string, string> | undefined)[]): Record<string, string> {
  const merged = new Map<string, [name: string, value: string]>();
  for (const group of groups) {
    for (const [name, value] of Object.entries(group ?? {})) merged.set(name.toLowerCase(), [name, value]);
  }
  return Object.fromEntries(merged.values());
}

function decodeBody(body: Buffer, contentType: string, responseType: ProxyResponseType = 'json'): unknown {
  if (BINARY_TYPES.includes(responseType)) return body.toString('base64');
  const text = new TextDecoder().decode(body);
  if (responseType !== 'json' || !contentType.includes('application/json')) return text;
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return text;
  }
}

/** Performs a page's request; only an address that is none makes it throw. */
export async function handleProxyFetch(options: ProxyFetchOptions): Promise<ProxyFetchResult> {
  const startedAt = Date.now();
  const { origin } = new URL(options.url);
  const method = options.method || 'GET';
  const mayHaveBody = !['GET', 'HEAD'].includes(method.toUpperCase());
  const own = { 'User-Agent': getStandardUserAgent(), Origin: origin, Referer: `${origin}/` };
  const headers = mergeHeaders(own, options.headers, getLaneHeaders());
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(new Error('Request timeout')), options.timeout || DEFAULT_TIMEOUT);
  try {
    const request = { url: options.url, method, headers, body: mayHaveBody ? options.body : undefined };
    const response = await sendRequest(request, abort.signal);
    // From here on the body may take its time.
    clearTimeout(timer);
    const responseHeaders = Object.fromEntries(
      Object.entries(response.headers).map(([name, value]) => [name.toLowerCase(), [value].flat().join(', ')]),
    );
    const body = await readBody(response);
    const result: ProxyFetchResult = {
      ok: response.statusCode >= 200 && response.statusCode < 300,
      status: response.statusCode,
      statusText: response.statusMessage,
      headers: responseHeaders,
      data: decodeBody(body, responseHeaders['content-type'] ?? '', options.responseType),
    };
    logAnswer(options, startedAt, headers, result, body.length);
    return result;
  } catch (error) {
    clearTimeout(timer);
    const statusText = error instanceof Error ? error.message : 'Unknown error';
    logFailure(options, startedAt, abort.signal.aborted ? 'TIMEOUT' : 'ERROR', statusText);
    return { ok: false, status: 0, statusText, headers: {}, data: null };
  }
}

import type { ProxyFetchOptions, ProxyFetchResult } from '#contract/bridge/proxy.ts';

/** The shell's `proxyFetch` over Node's own network. */
export async function fetchInNode(request: ProxyFetchOptions): Promise<ProxyFetchResult> {
  const { url, method, headers, body, timeout = 5000, responseType = 'json' } = request;
  try {
    const response = await fetch(url, { method, headers, body, signal: AbortSignal.timeout(timeout) });
    const bytes = Buffer.from(await response.arrayBuffer());
    const isText = responseType === 'json' || responseType === 'text';
    return {
      ok: response.ok,
      status: response.status,
      statusText: response.statusText,
      headers: Object.fromEntries(response.headers),
      data: bytes.toString(isText ? 'utf8' : 'base64'),
    };
  } catch (error) {
    return { ok: false, status: 0, statusText: (error as Error).message, headers: {}, data: null };
  }
}

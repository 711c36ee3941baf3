import type { ProxyFetchOptions, ProxyFetchResult } from '#contract/bridge/proxy.ts';
import { bytesFromBase64 } from '../base64.ts';
import { type ApiResponse, RequestError } from './request-error.ts';

/** Takes a request through the shell's network and turns its answer back into a response. */
export async function sendThroughShell(request: ProxyFetchOptions): Promise<ApiResponse> {
  const answer = await desktopAPI.proxyFetch(request);
  if (answer.status === 0) throw new RequestError(answer.statusText || 'Network Error');

  const { status, statusText, headers } = answer;
  const response = { status, statusText, headers, data: decode(answer, request.responseType) };
  if (status < 200 || status > 299) throw new RequestError(`Request failed with status code ${status}`, response);
  return response;
}

/** Bytes cross the bridge as base64 text. */
function decode({ data, headers }: ProxyFetchResult, responseType: ProxyFetchOptions['responseType']): unknown {
  if (typeof data !== 'string') return data;
  const type = headers['content-type'] ?? '';
  switch (responseType) {
    case 'arraybuffer':
      return bytesFromBase64(data).buffer;
    case 'blob':
      return new Blob([bytesFromBase64(data)], { type: type || 'application/octet-stream' });
    case 'stream':
      return new Blob([bytesFromBase64(data)]).stream();
    case 'document':
      return new DOMParser().parseFromString(data, type.includes('xml') ? 'text/xml' : 'text/html');
    case 'text':
      return data;
    case 'json':
    case undefined:
      return parseJson(data);
  }
}

/** Not every answer in JSON says so. */
function parseJson(text: string): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return text;
  }
}

import type { ProxyResponseType } from '#contract/bridge/proxy.ts';
import { serviceSettings } from '../service-settings.ts';
import { getToken } from '../sign-in/token-storage.ts';
import { sendThroughShell } from './proxy-transport.ts';
import { buildPublicParams, type QueryValues } from './public-parameters.ts';
import { appendQueryString } from './query-string.ts';
import type { ApiResponse } from './request-error.ts';
import { signRequest } from './signature.ts';

/** In milliseconds. */
export const STANDARD_TIMEOUT = 120_000;
const SIGN_IN_CODE_PATH = '/v1/api/user/login/sms/send';

export interface RequestOptions {
  readonly params?: QueryValues;
  readonly headers?: Readonly<Record<string, string>>;
  /** "json" when absent. */
  readonly responseType?: ProxyResponseType;
  /** Whether the user is told of a failure; true when absent. */
  readonly showToast?: boolean;
  /** Whether success may come without a body; elsewhere nothing is no answer. */
  readonly mayBeEmpty?: boolean;
  /** How long to wait for the answer, in milliseconds. */
  readonly timeout?: number;
}

export interface ApiRequest extends RequestOptions {
  readonly method: 'GET' | 'POST';
  /** A path of the service, or a whole address. */
  readonly path: string;
  readonly body?: unknown;
}

/** Sends one request and judges nothing but whether an answer came. */
export function sendRequest(request: ApiRequest): Promise<ApiResponse> {
  const { method, path, params = {}, headers, responseType = 'json', timeout = STANDARD_TIMEOUT } = request;
  const body = request.body === undefined ? undefined : JSON.stringify(request.body);
  const transfer = { method, body, responseType, timeout };
  const contentType = { 'Content-type': 'application/json' };

  const { apiOrigin, previewSecret } = serviceSettings();
  const ownPath = path.startsWith(`${apiOrigin}/`) ? path.slice(apiOrigin.length) : path;
  // Other sites learn neither the token nor who the user is.
  if (/^https?:\/\//.test(ownPath)) {
    const url = appendQueryString(ownPath, params);
    return sendThroughShell({ ...transfer, url, headers: { ...contentType, ...headers } });
  }

  const timeSeconds = Math.floor(Date.now() / 1000);
  const publicParams = buildPublicParams(timeSeconds * 1000, ownPath.includes(SIGN_IN_CODE_PATH));
  const signedPath = appendQueryString(ownPath, { ...params, ...publicParams });
  const token = getToken();
  const isPreview = __BUILD_ENV__ === 'staging' || __BUILD_ENV__ === 'test';
  return sendThroughShell({
    ...transfer,
    url: `${apiOrigin}/${signedPath.replace(/^\//, '')}`,
    headers: {
      ...contentType,
      ...headers,
      ...(token && { token }),
      ...signRequest({ path: signedPath, method, body, timeSeconds }),
      ...(isPreview && previewSecret && { 'X-Orbisk-Agent-Preview-Secret': previewSecret }),
    },
  });
}

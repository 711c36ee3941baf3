import type { ApiEnvelope } from '#contract/records/envelope.ts';
import { apiClient } from './client.ts';
import type { QueryValues } from './public-parameters.ts';
import type { RequestOptions } from './send-request.ts';

/** What an operation answers; of a refused one only `base_resp` is sure. */
export type Answer<Payload = object> = ApiEnvelope & Partial<Payload>;

interface Traits extends RequestOptions {
  /** Outside release builds testers see another user's data, with that user's `uid` in the page's address. */
  readonly takesUid?: boolean;
}

/** One operation of the agent API, a POST. The caller judges the answer: `isAccepted`, or `base_resp` itself. */
export function agentOperation<Request = void, Payload = object>(path: string, { takesUid, ...standard }: Traits = {}) {
  return async (request: Request, options?: RequestOptions): Promise<Answer<Payload>> => {
    const address = `/trelvo/api/v1/${path}${takesUid ? uidQuery() : ''}`;
    const response = await apiClient.post<Answer<Payload> | ''>(address, request, { ...standard, ...options });
    return response.data || {};
  };
}

/** The same for a GET: the request's fields travel in the address. */
export function agentQuery<Request extends QueryValues | void = void, Payload = object>(
  path: string,
  standard?: RequestOptions,
) {
  return async (request: Request, options?: RequestOptions): Promise<Answer<Payload>> => {
    const asked = { ...standard, ...options, params: request as QueryValues | undefined };
    return (await apiClient.get<Answer<Payload> | ''>(`/trelvo/api/v1/${path}`, asked)).data || {};
  };
}

export const isAccepted = (answer: ApiEnvelope): boolean => answer.base_resp?.status_code === 0;

/** For whoever goes on only with an accepted answer: a refusal is thrown, with its reason. */
export function accepted<Accepted extends ApiEnvelope>(answer: Accepted): Accepted {
  if (!isAccepted(answer)) throw new Error(answer.base_resp?.status_msg || 'Refused');
  return answer;
}

export function uidQuery(): string {
  const uid = __BUILD_ENV__ === 'prod' ? null : new URLSearchParams(location.search).get('uid');
  return uid ? `?uid=${encodeURIComponent(uid)}` : '';
}

import type { ApiStatusInfo } from '#contract/records/envelope.ts';

export interface ApiResponse<Data = unknown> {
  readonly data: Data;
  readonly status: number;
  readonly statusText: string;
  /** By lower-case name. */
  readonly headers: Readonly<Record<string, string>>;
}

/** A request without an answer, or with the status of a failure. */
export class RequestError extends Error {
  override readonly name = 'RequestError';
  /** Absent when nothing was received. */
  readonly response?: ApiResponse;

  constructor(message: string, response?: ApiResponse) {
    super(message);
    this.response = response;
  }

  get code(): string | undefined {
    return this.response ? undefined : 'ERR_NETWORK';
  }
}

/** Whether a failure is the user service's own record: its `message` is for the user, its `code` tells the case. */
export function isApiStatusInfo(failure: unknown): failure is ApiStatusInfo {
  const { serviceTime, message } = (failure ?? {}) as Partial<ApiStatusInfo>;
  return serviceTime !== undefined && message !== undefined;
}

import { operation } from './table.ts';

export type ProxyResponseType = 'json' | 'text' | 'document' | 'arraybuffer' | 'blob' | 'stream';
export interface ProxyFetchOptions {
  url: string;
  method?: string;
  headers?: Record<string, string>;
  body?: string;
  /** Milliseconds until status and headers must have arrived. */
  timeout?: number;
  responseType?: ProxyResponseType;
}
export interface ProxyFetchResult {
  ok: boolean;
  /** 0 when no response was received. */
  status: number;
  statusText: string;
  headers: Record<string, string>;
  /** Parsed JSON, text, or the whole body as base64 text for the binary response types. */
  data: unknown;
}

export const proxyBridge = {
  proxyFetch: operation<(options: ProxyFetchOptions) => ProxyFetchResult>('proxy:fetch'),
};

import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { serviceSettings } from '../service-settings.ts';

interface SignedRequest {
  /** With its whole query, exactly as it is sent. */
  readonly path: string;
  readonly method: string;
  /** Exactly as it is sent. */
  readonly body?: string;
  readonly timeSeconds: number;
}

const digest = (text: string) => bytesToHex(md5(utf8ToBytes(text)));

/** The headers by which the service tells this client's requests. */
export function signRequest({ path, method, body, timeSeconds }: SignedRequest): Record<string, string> {
  const { signaturePathText, signatureBodyText } = serviceSettings();
  const bodyPart = (method === 'POST' && body) || '{}';
  return {
    yy: digest(`${encodeURIComponent(path)}_${bodyPart}${digest(`${timeSeconds}000`)}${signaturePathText}`),
    'x-timestamp': String(timeSeconds),
    'x-signature': digest(`${timeSeconds}${signatureBodyText}${body ?? ''}`),
  };
}

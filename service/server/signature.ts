import { createHash } from 'node:crypto';
import type { BuildSettings } from '#contract/build-settings.ts';
import { findParameterFault } from './public-parameters.ts';
import type { ReceivedRequest } from './request.ts';

// Written on its own, never shared with the client: the two prove each other.

const md5 = (text: string | Buffer) => createHash('md5').update(text).digest('hex');

/** What is wrong with the signature or the public parameters of a request; nothing when all is right. */
export function findSignatureFault(request: ReceivedRequest, settings: BuildSettings): string | undefined {
  const { headers, query, url } = request;
  const missing = ['x-timestamp', 'x-signature', 'yy'].find((name) => !headers[name]);
  if (missing) return `the header "${missing}" is missing`;

  const parameterFault = findParameterFault(request);
  if (parameterFault) return parameterFault;

  const seconds = headers['x-timestamp'] ?? '';
  if (query.get('unix') !== `${seconds}000`) {
    return `"x-timestamp" (${seconds}) and the parameter "unix" (${query.get('unix')}) are not the same second`;
  }

  const body = request.body.toString();
  if (headers['x-signature'] !== md5(`${seconds}${settings.signatureBodyText}${body}`)) {
    return `"x-signature" does not match the body as it arrived (${request.body.length} bytes)`;
  }

  const bodyPart = request.method === 'POST' && body ? body : '{}';
  const signedText = `${encodeURIComponent(url)}_${bodyPart}${md5(`${seconds}000`)}${settings.signaturePathText}`;
  if (headers.yy !== md5(signedText)) {
    return `"yy" does not match the address with its query as it arrived and the body part ${bodyPart.slice(0, 80)}`;
  }

  const secret = headers['x-orbisk-agent-preview-secret'];
  if (secret !== undefined && secret !== settings.previewSecret) return 'the preview secret is wrong';
  return undefined;
}

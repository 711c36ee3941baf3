import type { ApiEnvelope } from '#contract/records/envelope.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { accepted } from './agent-operation.ts';
import { apiClient } from './client.ts';
import type { RequestOptions } from './send-request.ts';

/** In bytes. No refusal is longer, and whatever is shorter is read in no time. */
const LONGEST_REFUSAL = 4096;

/**
 * Asks for the content of a file. A refusal has the form of every other answer, and nobody may take it for the content:
 * who edits the file would save it.
 */
export async function askForFile(path: string, request: object, options?: RequestOptions) {
  const { data: content, headers } = await apiClient.post<ArrayBuffer>(path, request, {
    ...options,
    responseType: 'arraybuffer',
  });
  const contentType = headers['content-type'] ?? '';
  if (contentType.includes('json') && content.byteLength <= LONGEST_REFUSAL) {
    const { isObject, data } = parseJsonOrObject(new TextDecoder().decode(content));
    const answer = isObject ? (data as ApiEnvelope) : {};
    if (answer.base_resp?.status_code) accepted(answer);
  }
  return { content, contentType };
}
